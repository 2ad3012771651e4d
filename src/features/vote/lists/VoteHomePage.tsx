/*
 * Builds the home page of the "vote" portal on top of `OpenVoteList`. Banner, rewards and the link
 * to the full vote list are passed as its header, so they scroll away with the cards. The rewards
 * come from a query of their own, so their loading or failure does not hold up the votes. Pull to
 * refresh runs `refreshHome` for the header's data.
 */
import { useQuery } from '@tanstack/react-query'

import { refetchFailedQueries } from '#/backend/query-client'
import { CommonBanner } from '#/features/banners'
import { getLocaleTextFromJson, useTexts } from '#/l10n'
import { push, voteListPage } from '#/navigation'
import { ArrowRightIcon } from '#/ui/icons'
import { FailedPart } from '#/ui/lists/FailedView'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

import { PictureTile } from '../home/PictureTiles'
import { refreshHome } from '../home/refresh-home'
import { showRewardDialog } from '../rewards/reward-dialog'
import { asyncRewardListProvider } from '../rewards/rewards'
import { OpenVoteList } from './OpenVoteList'

export function VoteHomePage() {
  const t = useTexts()
  return (
    <OpenVoteList
      portal="vote"
      onRefresh={refreshHome}
      header={
        <>
          <CommonBanner location="vote_home" aspectRatio={1.965} />
          <section className="mt-36 mb-24">
            <h2 className="mb-16 px-16 text-18 font-bold">{t.rewardsList}</h2>
            <Rewards />
          </section>
          <h2>
            <button
              type="button"
              onClick={() => push(voteListPage())}
              className="flex min-h-48 w-full items-center gap-4 px-16 text-18 font-bold"
            >
              {t.pageTitleVoteGather}
              <ArrowRightIcon aria-hidden className="size-24" />
            </button>
          </h2>
        </>
      }
    />
  )
}

/** Grows with the system's text size. */
const TILE = 'h-full min-h-100 w-[max(--spacing(120),12ch)]'

/**
 * The retry view needs both conditions: no rewards and no request under way. During a first load
 * or a retry the placeholders show instead, and rewards that were loaded once stay visible even if
 * a later refetch fails. An empty list counts as loaded, so it shows neither tiles nor
 * placeholders.
 */
function Rewards() {
  const { data: rewards, isFetching } = useQuery(asyncRewardListProvider)
  if (!rewards && !isFetching) {
    return (
      <div className="px-16">
        <FailedPart onRetry={() => void refetchFailedQueries()} />
      </div>
    )
  }
  return (
    <ul className="flex min-h-100 gap-16 overflow-x-auto px-16 no-scrollbar">
      {rewards?.map((reward) => (
        <PictureTile
          key={reward.id}
          size={TILE}
          picture={reward.thumbnail ?? ''}
          onPress={() => void showRewardDialog(reward)}
        >
          <span className="line-clamp-4">{getLocaleTextFromJson(reward.title)}</span>
        </PictureTile>
      )) ?? [1, 2, 3, 4, 5].map((index) => <ShimmerLoading key={index} className={`shrink-0 rounded-8 ${TILE}`} />)}
    </ul>
  )
}
