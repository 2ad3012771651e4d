/*
 * Draws the rewards on the home as a two-column grid in which a tap opens the dialog of that
 * reward. The query result passes through `ListSection`, which gets the loaded rows back through
 * the render function. The whole reward goes to the dialog, not just its id.
 */
import { useQuery } from '@tanstack/react-query'

import { refetchFailedQueries } from '#/backend/query-client'
import { getLocaleTextFromJson, useTexts } from '#/l10n'
import { ListSection } from '#/ui/lists/ListSection'

import { showRewardDialog } from '../rewards/reward-dialog'
import { asyncRewardListProvider } from '../rewards/rewards'
import { GridTwoColumn, PictureTile, TilesSkeleton } from './PictureTiles'

export function RewardListSection() {
  const t = useTexts()
  // `PictureTile` requires a string, so a missing thumbnail is replaced before it is passed on.
  // Unlike the video tiles, these pass no placeholder.
  const list = useQuery(asyncRewardListProvider)
  return (
    <ListSection
      onRetry={() => void refetchFailedQueries()}
      title={t.rewardsList}
      list={list}
      skeleton={<TilesSkeleton count={6} />}
      nothing={t.noData}
    >
      {(rewards) => (
        <GridTwoColumn>
          {rewards.map((reward) => (
            <PictureTile key={reward.id} picture={reward.thumbnail ?? ''} onPress={() => void showRewardDialog(reward)}>
              <span className="line-clamp-4">{getLocaleTextFromJson(reward.title)}</span>
            </PictureTile>
          ))}
        </GridTwoColumn>
      )}
    </ListSection>
  )
}
