/*
 * Shows the receipt of a counted vote as a popup: who voted, when, for which candidate and how
 * many votes were added. The vote, the candidate and the receipt arrive as props, while the
 * nickname and the avatar come from the user query and may be filled in later. The element that
 * holds `boundary` is the part registered with useVotePicture, whose save and share functions go
 * to the buttons of ShareSection. Confetti stays outside that element.
 */
import { useUserInfo } from '#/features/account'
import { getLocaleTextFromJson, useTexts } from '#/l10n'
import { formatVoteDateTime } from '#/l10n/vote-period'
import { useOnShown } from '#/navigation'
import starCandy from '#/ui/art/star-candy.svg'
import { LargePopupWidget } from '#/ui/dialogs/LargePopupWidget'
import { appIcon } from '#/ui/loading/PulseLoadingIndicator'
import { ProfileImageContainer } from '#/ui/pictures/ProfileImageContainer'
import { ShareSection } from '#/ui/pictures/share/ShareSection'

import { candidateNames } from '../../candidate/candidate'
import { CandidatePicture } from '../../candidate/CandidatePicture'
import { useVotePicture } from '../../use-vote-picture'
import type { Ballot, VoteReceipt } from '../ballot'
import { AddedVotes } from './AddedVotes'
import { Confetti } from './Confetti'

const panel = 'rounded-20 border-[1.5px] border-primary bg-white'

/**
 * One flat object, so that a caller can spread the ballot and the receipt into it. Ballot also
 * brings fields that the card does not read, such as the portal.
 */
export interface VotingCompleteProps extends Ballot, VoteReceipt {
  /** Whether the voting dialog's backdrop is still shown. */
  readonly isPageDimmed: boolean
  /**
   * Optional, and passed on to useOnShown even if undefined.
   */
  readonly onShown?: () => void
}

/** The celebration of a counted vote, as a card that users can save and share. */
export function VotingCompleteDialog(props: VotingCompleteProps) {
  const { vote, voteItem, addedVoteTotal, updatedAt, isPageDimmed, onShown } = props
  useOnShown(onShown)
  const t = useTexts()
  // Has no data until the query succeeds, hence the optional chaining below: the card opens with
  // an empty nickname instead of waiting.
  const { data: profile } = useUserInfo()
  const title = getLocaleTextFromJson(vote.title)
  // A candidate may have no group. Its line is then left out, so that no empty gap remains below
  // the name.
  const { name, group } = candidateNames(voteItem)
  // For the candidate A and the vote title B, the text begins with "A - B", followed by the
  // translated words for having voted.
  const { boundary, save, share } = useVotePicture(vote, { title: `${name} - ${title} ${t.iVoted} 🎉` })

  // While the voting dialog's backdrop is still there, this one is transparent, because two
  // backdrops on top of each other would darken the page twice. Undefined leaves the choice to the
  // popup.
  return (
    <LargePopupWidget
      label={t.votingComplete}
      closeButtonPlacement="none"
      className="rounded-120 bg-secondary"
      backdrop={isPageDimmed ? 'bg-transparent' : undefined}
    >
      <Confetti />
      <div ref={boundary} className="flex flex-col items-center gap-8 rounded-120 bg-secondary px-24 pt-16 pb-16">
        <h2 className="max-w-260 rounded-26 border-[2.5px] border-primary bg-white p-2">
          <span className="flex min-h-43 min-w-195 items-center justify-center gap-4 rounded-24 border-[2.5px] border-secondary px-10">
            <img src={starCandy} alt="" className="size-24 min-w-0 object-contain" />
            <span className="grow text-center text-18/22 font-bold text-point-900 [&:lang(ko)]:tracking-label">
              {t.votingComplete}
            </span>
            <img src={starCandy} alt="" className="size-24 min-w-0 object-contain" />
          </span>
        </h2>
        <div className={`flex min-h-70 w-full items-center gap-16 px-12 py-8 ${panel}`}>
          <ProfileImageContainer avatarUrl={profile?.avatarUrl} width={48} height={48} borderRadius={24} />
          <p className="flex min-w-0 flex-col gap-2">
            <span className="typo-caption12B truncate text-black">{profile?.nickname}</span>
            <span className="typo-caption12R text-grey-700">{formatVoteDateTime(updatedAt)}</span>
          </p>
        </div>
        <div className={`w-full ${panel}`}>
          <p className="typo-caption12B mx-13 border-b border-grey-300 px-8 py-8 text-center text-black">
            <span className="line-clamp-4">{title}</span>
          </p>
          <div className="flex flex-wrap items-center gap-x-12 py-4 pr-16 pl-8">
            <p className="flex min-h-120 min-w-[8ch] flex-1 flex-col items-center justify-center text-center wrap-anywhere">
              <CandidatePicture voteItem={voteItem} className="mb-4 size-60" />
              <span className="typo-body16B line-clamp-4 max-w-full text-black">{name}</span>
              {group && <span className="typo-caption12R line-clamp-2 max-w-full text-grey-700">{group}</span>}
            </p>
            <AddedVotes total={addedVoteTotal} />
          </div>
        </div>
        <ShareSection onSave={save} onShare={share} />
        <img src={appIcon} alt="" className="mt-4 size-50 rounded-12" />
      </div>
    </LargePopupWidget>
  )
}
