/*
 * Draws a column of ticks with amounts and rewards beside a vertical bar, both starting with 0 at
 * the top and growing downwards. `buildMilestoneTicks` turns the milestones into rows of equal
 * height, and `milestoneProgressPercent` measures the total against those same rows. Both must
 * therefore work on the same `ticks`, or the bar would no longer match the amounts next to it.
 */
import { formatCount, getLocaleTextFromJson, useTexts } from '#/l10n'
import type { VoteAchieve } from '#/models/vote'
import { QuorviCachedNetworkImage } from '#/ui/pictures/QuorviCachedNetworkImage'

import { showRewardDialog } from '../rewards/reward-dialog'
import { buildMilestoneTicks, milestoneProgressPercent } from './milestones'

/**
 * The loading skeleton uses this too, so the frame stays in place when the ladder appears. The
 * border colour is left out because the two differ in it.
 */
export const ladderShape = 'mx-16 mt-12 mb-20 min-h-400 rounded-30 border-[1.5px]'

interface MilestoneLadderProps {
  readonly milestones: readonly VoteAchieve[]
  readonly total: number
}

/**
 * The milestones of a vote with their rewards, and a progress bar. The distance between them grows with the system's text
 * size.
 */
export function MilestoneLadder({ milestones, total }: MilestoneLadderProps) {
  // Milestones at 1,000 and 2,500 give eleven ticks: 0, 200 and so on to 1,000, then 1,300 and so
  // on to 2,500. A total of 1,150 lies halfway between the sixth and seventh, so the bar has
  // covered 5.5 of 10 steps and is 55% high.
  const ticks = buildMilestoneTicks(milestones)
  // The bar's vertical margin is half the row height in both arms of its `max()`, 25 to 50 and
  // 0.75 to 1.5 lines, so the bar starts at the middle of the first row. Change the two together.
  return (
    <section className={`${ladderShape} flex gap-8 border-primary pt-20 pr-20 pb-[max(--spacing(64),3lh)] pl-16`}>
      {milestones.length > 0 && (
        <>
          <ol className="min-w-0 grow">
            {ticks.map(({ amount, milestone }, index) => {
              // A total equal to the amount counts as reached, the same rule as in
              // `useCelebration`. The tick at 0 is therefore coloured from the first vote count
              // on.
              const isReached = total >= amount
              // The index is the key because amounts can repeat: milestones at 3, 5 and 5 give two
              // rows for 5. A reward's number is its place in `milestones`, so the ticks in
              // between are not counted.
              return (
                <li
                  key={index}
                  className={`flex h-[max(--spacing(50),1.5lh)] items-center justify-end gap-8 ${isReached ? 'text-primary' : 'text-grey-600'}`}
                >
                  {milestone && (
                    <Reward milestone={milestone} number={milestones.indexOf(milestone) + 1} isReached={isReached} />
                  )}
                  <span
                    className={`min-w-56 shrink-0 text-right text-12 tabular-nums ${milestone || amount === 0 ? 'font-bold' : ''}`}
                  >
                    {formatCount(amount)}
                  </span>
                  <span className={`h-2 w-10 shrink-0 rounded-full ${isReached ? 'bg-primary' : 'bg-grey-400'}`} />
                </li>
              )
            })}
          </ol>
          <div className="my-[max(--spacing(25),0.75lh)] w-20 shrink-0 self-stretch overflow-hidden rounded-5 bg-grey-200">
            <div
              style={{ height: `${milestoneProgressPercent(total, ticks)}%` }}
              className="rounded-5 bg-common-gradient-vertical transition-[height] duration-300"
            />
          </div>
        </>
      )}
    </section>
  )
}

interface RewardProps {
  readonly milestone: VoteAchieve
  readonly number: number
  readonly isReached: boolean
}

/** The reward of a milestone. A tap opens its details. */
function Reward({ milestone: { reward }, number, isReached }: RewardProps) {
  const t = useTexts()
  // `flex-wrap-reverse` stacks wrapped lines upwards, which puts the image above the text although
  // it comes second in the markup.
  return (
    <button
      type="button"
      onClick={() => void showRewardDialog(reward)}
      className="press flex min-h-48 min-w-0 grow flex-wrap-reverse items-center justify-end gap-x-10 gap-y-4 text-right text-12 font-semibold"
    >
      {/* Wraps below the image if the text would be narrower than a word. */}
      <span className="min-w-0 grow basis-[8ch] wrap-anywhere">
        <span className="block font-bold">
          {t.achievements} {number}
        </span>
        <span className="line-clamp-8 underline underline-offset-2">{getLocaleTextFromJson(reward.title)}</span>
      </span>
      <QuorviCachedNetworkImage
        url={reward.thumbnail ?? ''}
        width={48}
        height={48}
        className={`shrink-0 rounded-full! border-[1.5px] ${isReached ? 'border-primary' : 'border-grey-400 opacity-60'}`}
      />
    </button>
  )
}
