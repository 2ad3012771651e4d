import type { RewardModel } from '#/models/reward'
import { fullScreenPage, show } from '#/navigation'

const rewardDialog = fullScreenPage<{ reward: RewardModel }>('RewardDialog', () =>
  import('./RewardDialog').then((module) => module.RewardDialog),
)

/** Tells everything about a reward; resolves when the person has closed it. */
export const showRewardDialog = (reward: RewardModel) => show(rewardDialog({ reward }))
