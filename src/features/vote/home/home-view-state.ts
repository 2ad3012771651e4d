import { create } from 'zustand'

/** Where the person was on the home: it outlives the page, which is made anew with every change of the tab. */
export const homeViewStateProvider = create<{
  readonly scrollOffset: number
  readonly selectedVoteId: number | null
}>(() => ({ scrollOffset: 0, selectedVoteId: null }))

export const updateScrollOffset = (scrollOffset: number) => homeViewStateProvider.setState({ scrollOffset })
export const setSelectedVoteId = (selectedVoteId: number | null) => homeViewStateProvider.setState({ selectedVoteId })
