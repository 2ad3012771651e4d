/*
 * Deals the candidates onto pages of four columns, which the user swipes or turns with arrows. On
 * a card that fills the screen, the measured height sets the number of rows and so the page size.
 * The scroll position is kept as the index of a candidate, not of a page, so the current page can
 * be worked out again whenever the page size changes. At least one candidate is needed, which
 * `VoteInfoCard` checks before it renders this.
 */
import { useEffectEvent, useLayoutEffect, useRef, useState, type MouseEvent, type RefObject } from 'react'

import { useTexts } from '#/l10n'
import type { VoteItemModel } from '#/models/vote'
import { ArrowLeftIcon, ArrowRightIcon } from '#/ui/icons'
import { scrollBehavior } from '#/ui/motion/prefers-reduced-motion'

import { candidateNames } from '../../candidate/candidate'
import { CandidatePicture } from '../../candidate/CandidatePicture'
import { CARD_FRAME } from './card-frame'

const COLUMNS = 4
const MAX_ROWS = 3

interface UpcomingCandidatesProps {
  readonly candidates: readonly VoteItemModel[]
  readonly fills: boolean
}

/** All candidates of an upcoming vote in random order, so that nobody has an advantage, on horizontal pages. */
export function UpcomingCandidates({ candidates, fills }: UpcomingCandidatesProps) {
  const t = useTexts()
  const pager = useRef<HTMLDivElement>(null)
  // Drawn once on mount, so the order stays the same when the card renders again or the candidates
  // are refetched.
  const [lots] = useState(() => new Map(candidates.map(({ id }) => [id, Math.random()])))
  const size = useRowCount(pager, fills) * COLUMNS
  const [firstShown, setFirstShown] = useState(0)

  // A candidate who was added after the draw has no lot. `Math.random()` stays below 1, so
  // newcomers go to the end and the others keep their places.
  const lotOf = ({ id }: VoteItemModel) => lots.get(id) ?? 1
  const shuffled = candidates.toSorted((one, other) => lotOf(one) - lotOf(other))
  // With 30 candidates and a page size of 12, the pages hold 12, 12 and 6.
  const pages = Array.from({ length: Math.ceil(shuffled.length / size) }, (_, page) =>
    shuffled.slice(page * size, (page + 1) * size),
  )
  // If candidate 12 is the first one shown and the size drops from 12 to 8, `12 / 8` leads to page
  // 1, which holds candidates 8 to 15. The upper limit matters when the list gets shorter.
  const current = Math.min(Math.trunc(firstShown / size), pages.length - 1)

  // When the page size changes, the first visible candidate stays visible.
  const showPage = (page: number, behavior: ScrollBehavior) =>
    pager.current?.scrollTo({ left: page * pager.current.clientWidth, behavior })
  // Reads the latest `current` without making it a dependency, so that the effect reacts to a new
  // page size and not to each swipe. A layout effect moves the pager before the browser paints.
  const showCurrent = useEffectEvent(() => current > 0 && showPage(current, 'instant'))
  useLayoutEffect(() => void showCurrent(), [size])

  const turn = (pagesOn: number) => (event: MouseEvent) => {
    // The card around the arrows opens the vote on a click, so the click must not get there.
    event.stopPropagation()
    showPage(current + pagesOn, scrollBehavior())
  }
  const arrow = 'grid size-48 place-items-center disabled:text-grey-300'
  return (
    <div className={`${CARD_FRAME} border-primary`}>
      <div
        ref={pager}
        onScroll={({ currentTarget: { scrollLeft, clientWidth } }) => {
          // A hidden pager has no width, and dividing by it would give no usable page. At 800 px
          // and a width of 390 px, page 2 is nearest, which stores candidate 24 for a size of 12.
          if (clientWidth > 0) setFirstShown(Math.round(scrollLeft / clientWidth) * size)
        }}
        className={`flex grow snap-x snap-mandatory overflow-x-auto overflow-y-hidden pt-16 no-scrollbar ${fills ? 'basis-0' : ''}`}
      >
        {/* A vote can have hundreds of candidates, so only the visible page and its neighbours are rendered. */}
        {pages.map((page, index) => (
          <ul
            key={index}
            className="grid w-full shrink-0 snap-center snap-always grid-cols-4 content-evenly gap-x-2 gap-y-8 px-4"
          >
            {(Math.abs(index - current) <= 1 ? page : []).map((candidate) => (
              <li key={candidate.id} className="flex min-w-0 flex-col items-center gap-4 self-start">
                <CandidatePicture
                  isNew
                  voteItem={candidate}
                  className="size-[calc(var(--face)*1.5---spacing(64))] border border-grey-200"
                />
                <span className="line-clamp-3 w-full text-center tracking-tight text-[length:calc(var(--face)*0.25---spacing(10))] leading-tight font-semibold text-black">
                  {candidateNames(candidate).name}
                </span>
              </li>
            ))}
          </ul>
        ))}
      </div>
      <div className="flex min-h-48 shrink-0 items-center justify-center gap-4 text-12 font-bold tabular-nums">
        <button type="button" aria-label={t.previousPage} disabled={current === 0} onClick={turn(-1)} className={arrow}>
          <ArrowLeftIcon className="size-20" />
        </button>
        {current + 1}/{pages.length}
        <button
          type="button"
          aria-label={t.nextPage}
          disabled={current === pages.length - 1}
          onClick={turn(1)}
          className={arrow}
        >
          <ArrowRightIcon className="size-20" />
        </button>
      </div>
    </div>
  )
}

/** Returns how many rows fit into a card that fills the screen. Other cards show all. */
function useRowCount(pager: RefObject<HTMLElement | null>, fills: boolean): number {
  const [rows, setRows] = useState(MAX_ROWS)
  // If the card does not fill the screen, nothing is measured and the count stays at `MAX_ROWS`.
  useLayoutEffect(() => {
    const element = pager.current
    if (!fills || !element) return
    const count = () => {
      // A hidden page has no height.
      if (element.clientHeight === 0) return
      const gap = Number.parseFloat(getComputedStyle(element.querySelector('ul')!).rowGap)
      // The tallest rendered face sets the row height, because names can take up to three lines.
      const highest = Math.max(...Array.from(element.querySelectorAll('li'), (face) => face.offsetHeight))
      // Rows need a gap above, between and below them. A height of 300, a gap of 8 and faces of
      // 110 give `292 / 118`, so 2 rows.
      const fitting = Math.trunc((element.clientHeight - gap) / (highest + gap))
      // At least one row, because the caller divides by the page size.
      setRows(Math.min(Math.max(fitting, 1), MAX_ROWS))
    }
    // The observer also reports once when it starts, which provides the first measurement.
    const observer = new ResizeObserver(count)
    observer.observe(element)
    return () => observer.disconnect()
  }, [pager, fills])
  return rows
}
