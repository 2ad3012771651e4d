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

/** Asks for votes for the partner's award, which have a price and a daily limit of their own, and sends them. */
export function OrzaVotingDialog(ballot: Ballot) {
  const { vote, voteItem } = ballot
  const t = useTexts()
  const profile = useUserInfo()
  // Drawn again when the day ends: the next one brings new bonus votes.
  useServerTime([endOfDay()])
  const usage = useQuery(dailyVoteCountProvider(vote.id))
  // The server knows the limit: a count that cannot be had keeps nobody from voting.
  const dailyVoteCount = usage.data ?? (usage.isError ? 0 : undefined)
  const purse = profile.data === undefined ? undefined : partnerPurse(profile.data, dailyVoteCount)
  const most = purse && maxPossibleVotes(purse)
  const retry = !purse && profile.isError && !profile.isFetching ? () => void profile.refetch() : undefined

  function describe(amount: bigint): string {
    const votes = t.castingVotes(formatCount(amount))
    return purse && profile.data?.isAdmin ? `${votes}\n${priceOf(amount, purse)}` : votes
  }

  return (
    <VotingForm ballot={ballot} most={most} tooMany={t.maximumVotes(formatCount(most ?? 0n))} describe={describe}>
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

/** For administrators, who read Korean. */
function priceOf(amount: bigint, purse: PartnerPurse): string {
  const { starCandy, bonusStarCandy } = partnerVoteUsage(amount, purse)
  const parts = [
    bonusStarCandy > 0n && `보너스 ${formatCount(bonusStarCandy)}개`,
    starCandy > 0n && `별사탕 ${formatCount(starCandy)}개`,
  ]
  return `ORZA ${formatCount(amount)}투표 = ${parts.filter(Boolean).join(' + ')}`
}
