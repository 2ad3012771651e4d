import { create } from 'zustand'

/** Position of the home page. Kept here because a change of the tab unmounts the page. */
export const homeViewStateProvider = create<{
  readonly scrollOffset: number
  readonly selectedVoteId: number | null
}>(() => ({ scrollOffset: 0, selectedVoteId: null }))

export const updateScrollOffset = (scrollOffset: number) => homeViewStateProvider.setState({ scrollOffset })
export const setSelectedVoteId = (selectedVoteId: number | null) => homeViewStateProvider.setState({ selectedVoteId })
