import { useQuery } from '@tanstack/react-query'

import { getLocaleTextFromJson, useTexts } from '#/l10n'

import { HomeSection } from './HomeSection'
import { GridTwoColumn, PictureTile, WaitingTiles } from './PictureTiles'
import { showRewardDialog } from '../rewards/reward-dialog'
import { asyncRewardListProvider } from '../rewards/rewards'

/** What votes can bring to an artist; a tap tells more. */
export function RewardListSection() {
  const t = useTexts()
  const list = useQuery(asyncRewardListProvider)
  return (
    <HomeSection title={t.rewardsList} list={list} waiting={<WaitingTiles count={6} />} nothing={t.noData}>
      {(rewards) => (
        <GridTwoColumn>
          {rewards.map((reward) => (
            <PictureTile key={reward.id} picture={reward.thumbnail ?? ''} onPress={() => void showRewardDialog(reward)}>
              <span className="line-clamp-2">{getLocaleTextFromJson(reward.title)}</span>
            </PictureTile>
          ))}
        </GridTwoColumn>
      )}
    </HomeSection>
  )
}
