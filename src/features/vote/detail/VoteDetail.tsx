import { useEffect, useRef } from 'react'

import { withTimeLimit } from '#/core/time-limit'
import { useTexts } from '#/l10n'
import type { VotePortal } from '#/models/enumerations'
import type { VoteModel } from '#/models/vote'
import { PullToRefresh } from '#/ui/lists/PullToRefresh'
import { ShareSection } from '#/ui/pictures/share/ShareSection'

import { preloadVotingDialog } from '../voting/show-voting-dialog'
import { useVotePicture } from '../use-vote-picture'
import { Ranking } from './ranking/Ranking'
import { TopThree } from './ranking/TopThree'
import { useTotalsRefresh } from './use-totals-refresh'
import { reloadVote, turnVote, voteStateOf } from './vote-detail'
import { ArtistRequestButton, WeeklyInfoLink } from './header/VoteActions'
import { VoteHeader } from './header/VoteHeader'

const LONGEST_REFRESH = 8000
/** By then the page stands, and a cheap phone has time for what comes next. */
const PRELOAD_DELAY = 1000

/** A vote that has been read. */
export function VoteDetail({ vote, portal }: { vote: VoteModel; portal: VotePortal }) {
  const t = useTexts()
  const state = voteStateOf(vote)
  const scroller = useRef<HTMLDivElement>(null)
  const { boundary, isCapturing, save, share } = useVotePicture(vote)
  useTotalsRefresh({ voteId: vote.id, portal, isRunning: state === 'active', isPaused: isCapturing, scroller })
  useEffect(() => {
    if (state !== 'active') return
    const timer = setTimeout(() => void preloadVotingDialog(), PRELOAD_DELAY)
    return () => clearTimeout(timer)
  }, [state])
  const isWeekly = vote.voteCategory?.toLowerCase().includes('week')
  return (
    <PullToRefresh
      ref={scroller}
      onRefresh={() =>
        withTimeLimit(LONGEST_REFRESH, reloadVote(vote.id, portal), 'The vote was not read in time').catch(() => {})
      }
    >
      <div ref={boundary} className="flex flex-col items-center bg-white pt-16">
        <VoteHeader vote={vote} state={state} portal={portal} onTurn={() => turnVote(vote.id, portal)} />
        {!isCapturing && state !== 'end' && (
          <div className="mt-12">{isWeekly ? <WeeklyInfoLink /> : <ArtistRequestButton />}</div>
        )}
        {!isCapturing && state === 'end' && (
          <ShareSection saveLabel={t.save} shareLabel={t.share} onSave={save} onShare={share} />
        )}
        {isCapturing && <TopThree voteId={vote.id} portal={portal} state={state} />}
      </div>
      {!isCapturing && <Ranking voteId={vote.id} portal={portal} state={state} scroller={scroller} />}
    </PullToRefresh>
  )
}
