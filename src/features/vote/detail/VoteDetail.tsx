/*
 * Lays out the page of one vote: header, actions that depend on its state, and the ranking. The
 * state decides between sharing a closed vote and the links shown before that, and tells the
 * totals refresh whether the vote is running. A tap on the ranking yields only a candidate id,
 * which is looked up in the query cache before voting starts. While a picture is captured, the
 * refresh is told to pause and the top three are added inside the captured area.
 */
import { useRef } from 'react'

import { queryClient } from '#/backend/query-client'
import type { VoteModel, VotePortal } from '#/models/vote'
import { ShareSection } from '#/ui/pictures/share/ShareSection'

import { asyncVoteItemListProvider } from '../candidate/vote-items'
import { useVotePicture } from '../use-vote-picture'
import { useVoteState } from '../vote-state'
import { ArtistRequestButton, WeeklyInfoLink } from './header/VoteActions'
import { VoteHeader } from './header/VoteHeader'
import { Ranking } from './ranking/Ranking'
import { TopThree } from './ranking/TopThree'
import { useSteadyTap } from './ranking/use-steady-tap'
import { startVoting } from './start-voting'
import { useTotalsRefresh } from './use-totals-refresh'
import { VoteScroller } from './VoteScroller'

interface VoteDetailProps {
  readonly vote: VoteModel
  /** False while only the data of the lists is there, which has no rewards. */
  readonly isComplete: boolean
  /**
   * Part of the cache key and the choice of table, so the ranking, refresh and tap lookup must all
   * get the same value.
   */
  readonly portal: VotePortal
}

export function VoteDetail({ vote, isComplete, portal }: VoteDetailProps) {
  const state = useVoteState(vote)
  // Shared by the scroller, the totals refresh and the ranking, so all three work on the same
  // element.
  const scroller = useRef<HTMLDivElement>(null)
  const { boundary, isCapturing, save, share } = useVotePicture(vote)
  useTotalsRefresh({ voteId: vote.id, portal, isRunning: state === 'active', isPaused: isCapturing, scroller })
  // Wraps the ranking, because its skeleton may be replaced between touch and click.
  const tap = useSteadyTap((voteItemId) => {
    // Reads the cache at the moment of the tap, so this component does not subscribe to totals. A
    // candidate that is no longer cached is ignored.
    const candidates = queryClient.getQueryData(asyncVoteItemListProvider(vote.id, portal).queryKey)
    const voteItem = candidates?.items.find(({ id }) => id === voteItemId)
    if (voteItem) void startVoting({ vote, voteItem, portal })
  })
  const isWeekly = vote.voteCategory?.toLowerCase().includes('week')
  return (
    <VoteScroller vote={vote} portal={portal} ref={scroller}>
      <div ref={boundary} className="flex flex-col items-center bg-white pt-16">
        <VoteHeader vote={vote} isComplete={isComplete} state={state} portal={portal} />
        {state === 'end' ? (
          <ShareSection onSave={save} onShare={share} />
        ) : (
          <div className="mt-12 px-16">{isWeekly ? <WeeklyInfoLink /> : <ArtistRequestButton vote={vote} />}</div>
        )}
        {isCapturing && (
          <div inert className="absolute opacity-0 captured:static captured:opacity-100">
            <TopThree voteId={vote.id} portal={portal} state={state} />
          </div>
        )}
      </div>
      <div {...tap}>
        <Ranking voteId={vote.id} portal={portal} state={state} scroller={scroller} />
      </div>
    </VoteScroller>
  )
}
