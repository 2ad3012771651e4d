import { useDeferredValue, useLayoutEffect, useMemo, useRef, useState, type RefObject } from 'react'
import { Virtualizer, type VirtualizerHandle } from 'virtua'

import { formatCount, useTexts } from '#/l10n'
import { EmptyView } from '#/ui/lists/EmptyView'
import { scrollBehavior } from '#/ui/motion/prefers-reduced-motion'
import { windowSize } from '#/ui/pictures/points'
import { EnhancedSearchBox, type SearchBoxHandle } from '#/ui/search/EnhancedSearchBox'

import { matchesVoteItemQuery } from '../../candidate/find-candidate'
import { useOnUnfreeze } from '../../candidate/frozen-ranking'
import { rankVoteItems } from '../../candidate/ranking'
import type { VoteItems } from '../../candidate/vote-items'
import type { VoteState } from '../../vote-state'
import { cardShape } from './card-shape'
import { RankingRow } from './RankingRow'
import { ROW_HEIGHT, SeenRows } from './row-motion'
import { useGapTooltip } from './use-gap-tooltip'
import { useOffset } from './use-offset'
import { useScores } from './use-scores'
import { VoteGapTooltip } from './VoteGapTooltip'

/** As many as the first frame shows; they come with it, before the list has measured anything. */
const FIRST_ROWS = 4
/** How far beyond the screen rows are drawn, in pixels. */
const BUFFER = 200

interface RankingCardProps {
  readonly candidates: VoteItems
  readonly state: VoteState
  /** What scrolls the card. */
  readonly scroller: RefObject<HTMLElement | null>
}

/** The candidates of a vote as they stand, and a search among them. */
export function RankingCard({ candidates: { items, totalVotes }, state, scroller }: RankingCardProps) {
  const t = useTexts()
  const searchBox = useRef<HTMLDivElement>(null)
  const searchField = useRef<SearchBoxHandle>(null)
  const list = useRef<HTMLDivElement>(null)
  const rows = useRef<VirtualizerHandle>(null)
  const offset = useOffset(list, scroller)
  const [query, setQuery] = useState('')
  const [seen] = useState(() => new SeenRows())
  const ranks = useMemo(() => rankVoteItems(items), [items])
  const scoreOf = useScores(totalVotes, state)
  const shown = useMemo(
    () => [...items.keys()].filter((index) => query === '' || matchesVoteItemQuery(items[index]!, query)),
    [items, query],
  )
  const gap = useGapTooltip(items, state === 'active' && query === '')
  // Not before the first frame, which nobody has scrolled yet.
  const buffer = useDeferredValue(BUFFER, 0)
  const rowHeight = ROW_HEIGHT * seen.point
  // Before it is scrolled, and a short one never is, the list draws no more than the first frame by itself.
  const room = useDeferredValue(Math.ceil((windowSize().height - offset) / rowHeight), 0)

  useLayoutEffect(() => seen.keepPlaces(shown.map((index) => items[index]!.id)), [seen, shown, items])

  // Whoever has climbed out of sight is followed, up to the next one to overtake.
  useOnUnfreeze((voteItemId) => {
    const place = shown.findIndex((index) => items[index]!.id === voteItemId)
    if (place === -1) return
    rows.current?.scrollToIndex(Math.max(0, place - 1), { align: 'nearest', smooth: !seen.wantsLessMotion })
  })

  /** The keyboard takes half of the screen: what is found must fit above it. */
  const bringToTop = () => searchBox.current?.scrollIntoView({ behavior: scrollBehavior(), block: 'start' })
  const search = (text: string) => {
    // What a search moves does not glide: only votes do that.
    seen.keepPlaces([])
    setQuery(text.trim())
    bringToTop()
  }

  return (
    <section
      // Whoever drags wants to see more than the keyboard leaves.
      onTouchMove={() => searchField.current?.blur()}
      className={`${cardShape} border-primary px-16 pt-24 pb-safe-24 ${query ? 'min-h-dvh' : ''}`}
    >
      <div
        ref={searchBox}
        className="scroll-mt-8"
        onFocus={({ target }) => target instanceof HTMLInputElement && bringToTop()}
      >
        <EnhancedSearchBox
          ref={searchField}
          hintText={t.searchArtistOrGroup}
          onSearchChanged={search}
          className="mx-16 mb-24 rounded-24"
        />
      </div>
      {shown.length === 0 && <EmptyView isSearch message={t.noSearchResultsFound} />}
      <div ref={list}>
        <Virtualizer
          ref={rows}
          scrollRef={scroller}
          startMargin={offset}
          itemSize={rowHeight}
          bufferSize={buffer}
          ssrCount={Math.min(FIRST_ROWS, shown.length)}
          keepMounted={Array.from({ length: Math.min(room, shown.length) }, (_, place) => place)}
          data={shown}
          as="ol"
          item="li"
        >
          {(index, place) => {
            const item = items[index]!
            return (
              <RankingRow
                key={item.id}
                item={item}
                rank={ranks[index]!}
                medal={Math.min(index, 3)}
                place={place}
                score={scoreOf(item)}
                query={query}
                canVote={state !== 'end'}
                seen={seen}
                bubble={
                  gap?.voteItemId === item.id && (
                    <VoteGapTooltip
                      message={t.votesBehindFirst(formatCount(gap.gap))}
                      isLeaving={gap.isLeaving}
                      onSeen={gap.onSeen}
                    />
                  )
                }
              />
            )
          }}
        </Virtualizer>
      </div>
    </section>
  )
}
