import { memo, type ReactNode } from 'react'

import { useTexts } from '#/l10n'
import type { VoteItemModel } from '#/models/vote'
import { Crown, hasCrown } from '#/ui/art/Crown'
import starCandy from '#/ui/art/star-candy.svg'

import { candidateImage, totalOf } from '../../candidate/candidate'
import { CandidateName } from '../../candidate/CandidateName'
import { Portrait } from '../../candidate/Portrait'
import { useRowMotion, type SeenRows } from './row-motion'

// Decodes the icon before the first row needs it: on a low-end phone that takes as long as rendering several rows.
const preloadedCandy = new Image()
preloadedCandy.src = starCandy

interface RankingRowProps {
  readonly item: VoteItemModel
  readonly rank: number
  /** The index in the whole list. The first three have a medal. */
  readonly medal: number
  /** The index among the rows on the page, which a search may filter. */
  readonly position: number
  /** The text on the bar: the share of all votes, or the total. */
  readonly score: string
  readonly query: string
  readonly canVote: boolean
  readonly seen: SeenRows
  /** A tooltip above the row. */
  readonly bubble?: ReactNode
}

/** Memoized, because the totals of up to 500 rows change every second. */
export const RankingRow = memo(
  ({ item, rank, medal, position, score, query, canVote, seen, bubble }: RankingRowProps) => {
    const total = totalOf(item)
    const { row, light, gain, bar } = useRowMotion({ id: item.id, total, rank, position, score }, seen)
    return (
      <div ref={row} className="relative pb-16">
        <span ref={light} aria-hidden className="absolute inset-x-0 top-0 bottom-16 rounded-8 opacity-0" />
        <button
          type="button"
          data-candidate={item.id}
          className="relative flex min-h-57 w-full items-center py-4 text-left"
        >
          <Rank rank={rank} hasVotes={total > 0} />
          <Portrait image={candidateImage(item)} medal={total > 0 ? medal : undefined} />
          <span className="mr-16 ml-8 flex min-w-0 grow flex-col gap-4">
            {/* The number of new votes appears beside the name, or above a name that needs the whole line. */}
            <span className="flex flex-wrap-reverse">
              <CandidateName item={item} query={query} />
              <span aria-hidden className="ml-auto flex h-0 items-end pr-14 pl-4">
                <span ref={gain} className="typo-caption10SB text-primary opacity-0 tabular-nums" />
              </span>
            </span>
            <span
              ref={bar}
              className="typo-caption10SB text-glow block overflow-clip rounded-full bg-common-gradient py-4 pr-14 text-right leading-12 text-white tabular-nums"
            >
              {score}
            </span>
          </span>
          {canVote && <img src={starCandy} alt="" className="size-24 shrink-0" />}
        </button>
        {bubble}
      </div>
    )
  },
)

/** Without votes there is no leader, so the first ranks show a dash. */
function Rank({ rank, hasVotes }: { rank: number; hasVotes: boolean }) {
  const t = useTexts()
  return (
    <span className="mr-8 grid min-w-39 shrink-0 place-items-center text-16 font-bold text-point-900">
      {!hasCrown(rank) ? rank : hasVotes ? <Crown rank={rank} label={t.rank(rank)} className="size-24" /> : '–'}
    </span>
  )
}
