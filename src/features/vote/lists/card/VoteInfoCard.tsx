/*
 * Puts together the card of a single vote. The vote comes from the parent, the candidates from
 * `useCardVoteItems` by its id, and the current state from `useVoteState`. State and kind of vote
 * decide between random candidates, podium and milestones. Each refresh goes through
 * `refreshVote`, whether a tap or the hook's callback starts it.
 */
import { useState } from 'react'

import { getLocaleTextFromJson, useTexts } from '#/l10n'
import type { VoteModel, VotePortal } from '#/models/vote'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'
import { ShareSection } from '#/ui/pictures/share/ShareSection'

import { LEADER_COUNT, useCardVoteItems } from '../../candidate/vote-items'
import { isAchieveVote, openVote } from '../../open-vote'
import { useVotePicture } from '../../use-vote-picture'
import { useVoteState } from '../../vote-state'
import { refreshVote } from '../vote-list'
import { CARD, CARD_PICTURE } from './card-frame'
import { fitPlace } from './fit-place'
import { Milestones } from './Milestones'
import { Podium } from './Podium'
import { UpcomingCandidates } from './UpcomingCandidates'
import { VoteCardInfoHeader } from './VoteCardInfoHeader'

interface VoteInfoCardProps {
  readonly vote: VoteModel
  readonly portal?: VotePortal
  /** Whether the card fills the screen. */
  readonly fills?: boolean
}

/**
 * Shows the leaders of a vote, or the candidates of an upcoming one. A tap opens the vote. Users can save and share an image
 * of the part above the buttons.
 */
export function VoteInfoCard({ vote, portal, fills = false }: VoteInfoCardProps) {
  const t = useTexts()
  const { boundary, save, share } = useVotePicture(vote)
  // Serves as the key of podium and milestones. A new count mounts them again, so their `slideIn`
  // ref runs once more after each successful refresh.
  const [refreshes, setRefreshes] = useState(0)

  async function refresh() {
    const isLoaded = await refreshVote(vote.id)
    if (isLoaded) setRefreshes((count) => count + 1)
    return isLoaded
  }

  // Only the refresh button reports a failure. The refresh that `useVoteState` starts fails
  // silently, because the user did not ask for it.
  async function refreshOrNotify() {
    if (!(await refresh())) SnackbarUtil.showErrorSnackbar(t.errorOccurred)
  }

  const status = useVoteState(vote, () => void refresh())
  const candidates = useCardVoteItems(vote.id)?.items ?? []
  // Undefined while there are no candidates. `UpcomingCandidates` and `Milestones` cannot do
  // without one, so they wait for it; `Podium` handles an empty list itself.
  const [leader] = candidates
  // The click handler sits on the part that becomes the image. The share buttons are outside it,
  // so a tap on them does not open the vote.
  return (
    <article ref={fills ? fitPlace : undefined} data-fills={fills} className={CARD}>
      <div ref={boundary} onClick={() => openVote(vote, portal)} className={`cursor-pointer bg-white ${CARD_PICTURE}`}>
        <VoteCardInfoHeader
          title={getLocaleTextFromJson(vote.title)}
          time={status === 'upcoming' ? vote.startAt : vote.stopAt}
          status={status}
          onRefresh={status === 'active' ? () => void refreshOrNotify() : undefined}
        />
        <div className="flex grow flex-col pt-24">
          {status === 'upcoming' && leader && <UpcomingCandidates candidates={candidates} fills={fills} />}
          {status !== 'upcoming' && !isAchieveVote(vote) && (
            <Podium key={refreshes} leaders={candidates.slice(0, LEADER_COUNT)} status={status} />
          )}
          {status !== 'upcoming' && isAchieveVote(vote) && leader && (
            <Milestones key={refreshes} voteId={vote.id} topItem={leader} />
          )}
        </div>
      </div>
      {/* The image's bottom padding overlaps the margin of the buttons. */}
      <div className="-mt-16">
        <ShareSection onSave={save} onShare={share} />
      </div>
    </article>
  )
}
