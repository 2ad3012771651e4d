import { memo } from 'react'

import { formatCount, useTexts } from '#/l10n'
import type { VoteItemModel } from '#/models/vote'
import { CROWNS } from '#/ui/art/crowns'
import starCandy from '#/ui/art/star-candy.svg'

import { candidateImage, totalOf } from '../../candidate/candidate'
import { CandidateName } from '../../candidate/CandidateName'
import { Portrait } from '../../candidate/Portrait'
import { useRowMotion, type SeenRows } from './row-motion'
import { VoteGapTooltip } from './VoteGapTooltip'

interface RankingRowProps {
  readonly item: VoteItemModel
  readonly rank: number
  /** The place in the whole list, counted from 0; the first three wear a medal. */
  readonly medal: number
  /** The place among the rows on the page. */
  readonly place: number
  /** What stands on the bar: the share of all votes, or the total. */
  readonly score: string
  readonly query: string
  readonly canVote: boolean
  readonly seen: SeenRows
  readonly onVote: (item: VoteItemModel) => void
  /** The votes that the candidate lacks to the first place, where a bubble says so. */
  readonly gap: number | undefined
  readonly onGapSeen: () => void
}

/** A candidate's place in a ranking. It is drawn again only when something in it has changed. */
export const RankingRow = memo(
  ({ item, rank, medal, place, score, query, canVote, seen, onVote, gap, onGapSeen }: RankingRowProps) => {
    const t = useTexts()
    const { row, light, gain, bar } = useRowMotion({ id: item.id, total: totalOf(item), rank, place, score }, seen)
    return (
      <div ref={row} className="relative pb-16">
        <span ref={light} aria-hidden className="absolute inset-x-0 top-0 bottom-16 rounded-8 opacity-0" />
        <button type="button" onClick={() => onVote(item)} className="relative flex min-h-57 w-full items-center py-4">
          <Rank rank={rank} />
          <Portrait image={candidateImage(item)} medal={medal} />
          <span className="relative mr-16 ml-8 flex min-w-0 grow flex-col gap-4 text-left">
            <CandidateName item={item} query={query} />
            <span
              ref={bar}
              className="typo-caption10SB text-glow flex h-20 items-center contain-strict justify-end rounded-10 bg-common-gradient pr-14 text-white tabular-nums"
            >
              {score}
            </span>
            <span
              ref={gain}
              aria-hidden
              className="typo-caption10SB absolute right-14 bottom-22 h-15 w-80 text-right text-primary opacity-0 contain-strict tabular-nums"
            />
          </span>
          {canVote && <img src={starCandy} alt="" className="size-24 shrink-0" />}
        </button>
        {gap !== undefined && <VoteGapTooltip message={t.votesBehindFirst(formatCount(gap))} onFinished={onGapSeen} />}
      </div>
    )
  },
)

function Rank({ rank }: { rank: number }) {
  const t = useTexts()
  const crown = CROWNS[rank - 1]
  return (
    <span className="mr-8 grid w-39 shrink-0 place-items-center text-16 font-bold text-point-900">
      {crown ? <img src={crown} alt={t.rank(rank)} className="size-24" /> : rank}
    </span>
  )
}
