import { useQuery } from '@tanstack/react-query'

import { refetchFailed } from '#/backend/query-client'
import { getLocaleTextFromJson, useTexts } from '#/l10n'
import { ListSection } from '#/ui/lists/ListSection'

import { GridTwoColumn, PictureTile, WaitingTiles } from './PictureTiles'
import { showRewardDialog } from '../rewards/reward-dialog'
import { asyncRewardListProvider } from '../rewards/rewards'

/** What votes can bring to an artist; a tap tells more. */
export function RewardListSection() {
  const t = useTexts()
  const list = useQuery(asyncRewardListProvider)
  return (
    <ListSection
      onRetry={() => void refetchFailed()}
      title={t.rewardsList}
      list={list}
      waiting={<WaitingTiles count={6} />}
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
