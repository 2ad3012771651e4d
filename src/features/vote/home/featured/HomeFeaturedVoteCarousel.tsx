import { useDeferredValue, useEffectEvent, useLayoutEffect, useRef, type ReactNode } from 'react'

import type { VoteModel } from '#/models/vote'
import { usePageIsOnTop } from '#/navigation'

import { homeViewStateProvider, setSelectedVoteId } from '../home-view-state'
import { CARD_FRAME, HomeFeaturedVoteCard } from './HomeFeaturedVoteCard'

/** The part of the row that one page takes; the neighbours' edges show in the rest. */
const PAGE_PART = 0.82

const pageWidth = (row: HTMLElement) => row.clientWidth * PAGE_PART

/** The running votes, one card a page. A return to the home shows the same one again. */
export function HomeFeaturedVoteCarousel({ votes }: { votes: readonly VoteModel[] }) {
  const row = useRef<HTMLUListElement>(null)
  const selectedVoteId = homeViewStateProvider((state) => state.selectedVoteId)
  const selected = votes.findIndex(({ id }) => id === selectedVoteId)
  const place = Math.max(0, selected)
  // The first frame holds the card that it shows, between empty ones; the others follow at once.
  const isWhole = useDeferredValue(true, false)
  const ids = votes.map(({ id }) => id).join()
  const isSeen = usePageIsOnTop()

  // Only votes that come or go move the row; otherwise the finger does. On a covered page nothing can be moved.
  const showPlace = useEffectEvent(() => {
    const pages = row.current
    // A row that begins where it stands need not be measured while it is being drawn.
    if (pages && (place > 0 || isWhole)) pages.scrollTo({ left: place * pageWidth(pages), behavior: 'instant' })
  })
  useLayoutEffect(() => {
    if (isSeen) showPlace()
  }, [ids, isSeen])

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
            {isWhole || index === place ? (
              <HomeFeaturedVoteCard vote={vote} isNear={Math.abs(index - place) <= 1} />
            ) : (
              <div className={CARD_FRAME} />
            )}
          </FeaturedPage>
        ))}
      </ul>
      <Dots count={votes.length} currentIndex={place} />
    </>
  )
}

/** The place of one card, the same for one that is still loading. */
export const FeaturedPage = ({ children }: { children: ReactNode }) => (
  <li className="grid min-h-372 w-full shrink-0 snap-center px-6 py-4">{children}</li>
)

/** A single page needs no dots, but their place stays. */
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
