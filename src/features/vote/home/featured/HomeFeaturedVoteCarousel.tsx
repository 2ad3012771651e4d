import { useDeferredValue, useEffectEvent, useLayoutEffect, useRef, type ReactNode } from 'react'

import type { VoteModel } from '#/models/vote'
import { usePageIsOnTop } from '#/navigation'

import { homeViewStateProvider, setSelectedVoteId } from '../home-view-state'
import { CARD_FRAME, HomeFeaturedVoteCard } from './HomeFeaturedVoteCard'

/** The width of a page as a share of the row. The rest shows the edges of its neighbours. */
const PAGE_SHARE = 0.82

const pageWidth = (row: HTMLElement) => row.clientWidth * PAGE_SHARE

/** One card a page. The selected card is restored when the user returns to the home. */
export function HomeFeaturedVoteCarousel({ votes }: { votes: readonly VoteModel[] }) {
  const row = useRef<HTMLUListElement>(null)
  const selectedVoteId = homeViewStateProvider((state) => state.selectedVoteId)
  const selected = votes.findIndex(({ id }) => id === selectedVoteId)
  const current = Math.max(0, selected)
  // The first frame renders only the visible card, the next one the others.
  const isWhole = useDeferredValue(true, false)
  const ids = votes.map(({ id }) => id).join()
  const isOnTop = usePageIsOnTop()

  // Restores the position when the list of votes changes. A hidden page cannot scroll.
  const scrollToSelected = useEffectEvent(() => {
    const pages = row.current
    // At the first card no scrolling is needed, which saves a layout during the first render.
    if (pages && (current > 0 || isWhole)) pages.scrollTo({ left: current * pageWidth(pages), behavior: 'instant' })
  })
  useLayoutEffect(() => {
    if (isOnTop) scrollToSelected()
  }, [ids, isOnTop])

  return (
    <>
      <ul
        ref={row}
        onScroll={({ currentTarget }) => {
          const vote = votes[Math.round(currentTarget.scrollLeft / pageWidth(currentTarget))]
          if (vote) setSelectedVoteId(vote.id)
        }}
        className="-mb-36 flex snap-x snap-mandatory overflow-x-auto px-[9%] pb-36 no-scrollbar"
      >
        {votes.map((vote, index) => (
          <FeaturedPage key={vote.id}>
            {isWhole || index === current ? (
              <HomeFeaturedVoteCard vote={vote} isNear={Math.abs(index - current) <= 1} />
            ) : (
              <div className={CARD_FRAME} />
            )}
          </FeaturedPage>
        ))}
      </ul>
      <Dots count={votes.length} currentIndex={current} />
    </>
  )
}

/** The frame of a card or its skeleton. */
export const FeaturedPage = ({ children }: { children: ReactNode }) => (
  <li className="grid min-h-372 w-full shrink-0 snap-center px-6 py-4">{children}</li>
)

/** Keeps its height without dots, which a single page does not need. */
export const Dots = ({ count, currentIndex }: { count: number; currentIndex: number }) => (
  <div aria-hidden className="relative mt-12 flex h-6 justify-center gap-6">
    {count > 1 &&
      Array.from({ length: count }, (_, index) => (
        <span
          key={index}
          className={`h-6 rounded-full transition-[width,background-color] duration-200 ${index === currentIndex ? 'w-18 bg-primary' : 'w-6 bg-grey-300'}`}
        />
      ))}
  </div>
)
