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

/** Rendered in the first frame, before the virtual list has measured its viewport. */
const FIRST_ROWS = 4
/** In pixels: rows are rendered this far beyond the screen. */
const BUFFER = 200

interface RankingCardProps {
  readonly candidates: VoteItems
  readonly state: VoteState
  readonly scroller: RefObject<HTMLElement | null>
}

/** The virtual list of all candidates, with a search. */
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
  // The first frame renders no rows beyond the screen.
  const buffer = useDeferredValue(BUFFER, 0)
  const rowHeight = ROW_HEIGHT * seen.point
  // Until the first scroll event the virtual list renders no more rows than in the first frame. A short list never scrolls.
  const visibleRows = useDeferredValue(Math.ceil((windowSize().height - offset) / rowHeight), 0)

  useLayoutEffect(() => seen.savePositions(shown.map((index) => items[index]!.id)), [seen, shown, items])

  // After the user's vote, scrolls to the candidate if it has moved out of view, with the next one above it.
  useOnUnfreeze((voteItemId) => {
    const position = shown.findIndex((index) => items[index]!.id === voteItemId)
    if (position === -1) return
    rows.current?.scrollToIndex(Math.max(0, position - 1), { align: 'nearest', smooth: !seen.reducesMotion })
  })

  /** The results must be visible above the keyboard. */
  const scrollToSearch = () => searchBox.current?.scrollIntoView({ behavior: scrollBehavior(), block: 'start' })
  const search = (text: string) => {
    // Only votes animate the rows, a search does not.
    seen.savePositions([])
    setQuery(text.trim())
    scrollToSearch()
  }

  return (
    <section
      // Dragging closes the keyboard.
      onTouchMove={() => searchField.current?.blur()}
      className={`${cardShape} border-primary px-16 pt-24 pb-safe-24 ${query ? 'min-h-dvh' : ''}`}
    >
      <div
        ref={searchBox}
        className="scroll-mt-8"
        onFocus={({ target }) => target instanceof HTMLInputElement && scrollToSearch()}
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
          keepMounted={Array.from({ length: Math.min(visibleRows, shown.length) }, (_, position) => position)}
          data={shown}
          as="ol"
          item="li"
        >
          {(index, position) => {
            const item = items[index]!
            return (
              <RankingRow
                key={item.id}
                item={item}
                rank={ranks[index]!}
                medal={Math.min(index, 3)}
                position={position}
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
