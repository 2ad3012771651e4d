/*
 * Builds the partner vote on top of VotingForm. The profile and the day's vote count are combined
 * into a purse, which yields the maximum amount, the balance on display and, for admins, the
 * price. Until the profile arrives there is no purse, so the maximum stays undefined and the form
 * accepts no amount.
 */
import { useQuery } from '@tanstack/react-query'

import { useServerTime } from '#/backend/use-server-time'
import { useUserInfo } from '#/features/account'
import { formatCount, useTexts } from '#/l10n'
import orzaMark from '#/ui/art/orza-mark.svg'
import { FailedPart } from '#/ui/lists/FailedView'

import { CandidatePicture } from '../../candidate/CandidatePicture'
import type { Ballot } from '../ballot'
import {
  dailyVoteCountProvider,
  endOfDay,
  maxPossibleVotes,
  partnerPurse,
  partnerVoteUsage,
  type PartnerPurse,
} from '../partner-price'
import { BonusVotesLeft } from './BonusVotesLeft'
import { ChosenNames } from './ChosenNames'
import { PartnerBalance } from './PartnerBalance'
import { PartnerRules } from './PartnerRules'
import { VotingForm } from './VotingForm'

/** The voting dialog for the partner's award, which has its own price and daily limit. */
export function OrzaVotingDialog(ballot: Ballot) {
  const { vote, voteItem } = ballot
  const t = useTexts()
  const profile = useUserInfo()
  // Re-renders at midnight in Korea, when the bonus votes are renewed.
  useServerTime([endOfDay()])
  const usage = useQuery(dailyVoteCountProvider(vote.id))
  // If the count fails to load, users can still vote: the server checks the limit.
  const dailyVoteCount = usage.data ?? (usage.isError ? 0 : undefined)
  // The purse needs only the profile, so it can exist while the count is still undefined.
  // PartnerBalance is told about that separately through isCountKnown.
  const purse = profile.data === undefined ? undefined : partnerPurse(profile.data, dailyVoteCount)
  const max = purse && maxPossibleVotes(purse)
  // Offered only if there is no profile to show. During a new attempt it disappears and the
  // balance shows its loading state; if a later refetch fails, the old data stays on screen.
  const retry = !purse && profile.isError && !profile.isFetching ? () => void profile.refetch() : undefined

  // The form asks only about valid amounts, which need a known maximum and therefore a purse. The
  // line break survives because AmountField preserves it.
  function describe(amount: bigint): string {
    const votes = t.castingVotes(formatCount(amount))
    return purse && profile.data?.isAdmin ? `${votes}\n${priceOf(amount, purse)}` : votes
  }

  // The 0n in the message is never seen: the form reports a too high amount only once the maximum
  // is known.
  return (
    <VotingForm ballot={ballot} max={max} tooMany={t.maximumVotes(formatCount(max ?? 0n))} describe={describe}>
      <p className="mx-auto flex w-fit items-center gap-8 rounded-full bg-secondary py-6 pr-14 pl-6 text-12 font-bold text-accessible-primary">
        <span className="grid size-20 shrink-0 place-items-center rounded-full bg-white">
          <img src={orzaMark} alt="" className="size-18" />
        </span>
        Orza Music Awards
      </p>
      <div className="my-12 flex items-center justify-center gap-12">
        <CandidatePicture voteItem={voteItem} className="voting-face size-60 border-2 border-primary" />
        <ChosenNames voteItem={voteItem} className="flex min-w-0 flex-col wrap-anywhere" />
      </div>
      {retry ? (
        <FailedPart message={t.loadWalletFailed} onRetry={retry} />
      ) : (
        <PartnerBalance purse={purse} isCountKnown={dailyVoteCount !== undefined} />
      )}
      <BonusVotesLeft dailyVoteCount={dailyVoteCount} />
      <PartnerRules />
    </VotingForm>
  )
}

/** For admins only, hence in Korean. */
function priceOf(amount: bigint, purse: PartnerPurse): string {
  const { starCandy, bonusStarCandy } = partnerVoteUsage(amount, purse)
  // A part of zero becomes false and is filtered out below, so a vote paid with one kind of candy
  // names only that kind.
  const parts = [
    bonusStarCandy > 0n && `보너스 ${formatCount(bonusStarCandy)}개`,
    starCandy > 0n && `별사탕 ${formatCount(starCandy)}개`,
  ]
  // With 3 bonus candies and 200 star candies, the right side reads "보너스 3개 + 별사탕 200개".
  return `ORZA ${formatCount(amount)}투표 = ${parts.filter(Boolean).join(' + ')}`
}
