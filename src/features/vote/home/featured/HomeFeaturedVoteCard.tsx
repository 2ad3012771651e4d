/*
 * Draws one card of the carousel: title, countdown, leader and the row for saving or sharing. The
 * vote supplies the title and the end, while the candidates are looked up separately by the vote's
 * id. The title's button has no handler of its own: its click bubbles to the surrounding element,
 * which opens the vote, so a second handler would open it twice. `ShareSection` lies outside that
 * element, so its buttons do not open the vote.
 */
import { formatDecimal, getLocaleTextFromJson } from '#/l10n'
import type { VoteItemModel, VoteModel } from '#/models/vote'
import goldMedal from '#/ui/art/gold-medal.svg'
import noAvatar from '#/ui/art/no-avatar.svg'
import { buildImageRequest } from '#/ui/pictures/image-request'
import { QuorviCachedNetworkImage } from '#/ui/pictures/QuorviCachedNetworkImage'
import { ShareSection } from '#/ui/pictures/share/ShareSection'

import { candidateImage, candidateNames, totalOf } from '../../candidate/candidate'
import { useCardVoteItems } from '../../candidate/vote-items'
import { CountdownTimer } from '../../countdown/CountdownTimer'
import { openVote } from '../../open-vote'
import { useVotePicture } from '../../use-vote-picture'
import { useVoteState } from '../../vote-state'
import { topShareOf } from './featured-votes'

/**
 * Shared by the card, its skeleton and the empty page that the carousel draws in its first frame.
 * All three must keep the same box, so a change here affects each of them.
 */
export const CARD_FRAME =
  'flex h-full flex-col rounded-20 border border-primary/25 bg-white px-16 pt-16 pb-14 shadow-card'

/**
 * The carousel sets `isNear` by distance: with page 3 selected, pages 2, 3 and 4 are near. Their
 * images load at once, so a swipe to a neighbour does not begin with an empty picture; the others
 * wait for the viewport.
 */
interface HomeFeaturedVoteCardProps {
  readonly vote: VoteModel
  /** Whether the card is visible or next to the visible one. */
  readonly isNear: boolean
}

/** A running vote with its leader. Its saved or shared image has no countdown and no buttons. */
export function HomeFeaturedVoteCard({ vote, isNear }: HomeFeaturedVoteCardProps) {
  // Until there are candidates, `leader` is undefined and the grey box stays empty. The check of
  // `leader` also guards `topShareOf`, which needs defined candidates. A leader with 300 of 1200
  // votes has the share 0.25, shown as 25 percent.
  const candidates = useCardVoteItems(vote.id)
  const leader = candidates?.items[0]
  const state = useVoteState(vote)
  // `boundary` goes on the outermost element, so the frame belongs to the picture. Classes with
  // the `captured:` prefix set what differs there from the screen.
  const { boundary, save, share } = useVotePicture(vote)
  return (
    <div ref={boundary} className={CARD_FRAME}>
      <div onClick={() => openVote(vote)} className="press flex min-h-0 grow cursor-pointer flex-col items-center">
        <h3 className="w-full">
          <button type="button" className="tap-44 block w-full text-18 font-semibold">
            <span className="line-clamp-4">{getLocaleTextFromJson(vote.title)}</span>
          </button>
        </h3>
        {vote.stopAt && (
          <div className="mt-8 captured:hidden">
            <CountdownTimer endTime={vote.stopAt} status={state} />
          </div>
        )}
        <div className="relative mt-12 min-h-200 w-full grow overflow-hidden rounded-16 bg-grey-100">
          {leader && <Leader leader={leader} share={topShareOf(candidates)} isNear={isNear} />}
        </div>
      </div>
      <div className="-mt-4 captured:mt-0">
        <ShareSection onSave={save} onShare={share} />
      </div>
    </div>
  )
}

/** The share wraps below a long name. */
function Leader({ leader, share, isNear }: { leader: VoteItemModel; share: number; isNear: boolean }) {
  // `||` instead of `??` lets an empty image fall through to the group's image as well. If that is
  // missing too, the avatar drawing is used. Without votes there is neither a medal nor a
  // percentage.
  const image = candidateImage(leader) || leader.artistGroup?.image
  return (
    <>
      {image ? (
        <QuorviCachedNetworkImage
          url={image}
          request={buildImageRequest(image, { width: 276, height: 224 })}
          lazyLoadingStrategy={isNear ? 'none' : 'viewport'}
          className="absolute! inset-0"
        />
      ) : (
        <img src={noAvatar} alt="" className="absolute inset-0 size-full object-cover" />
      )}
      {totalOf(leader) > 0 && <img src={goldMedal} alt="" className="absolute top-10 left-10 h-44" />}
      <p className="absolute inset-x-0 bottom-0 flex flex-wrap items-end gap-x-8 gap-y-4 bg-linear-to-b from-transparent to-[#1a1f2ccc] px-16 pt-72 pb-14 text-white">
        <span className="line-clamp-3 max-w-full min-w-0 text-18 font-semibold">{candidateNames(leader).name}</span>
        {share > 0 && (
          <span className="ml-auto text-26 leading-none font-bold text-secondary">
            {formatDecimal(share * 100, 1)}%
          </span>
        )}
      </p>
    </>
  )
}
