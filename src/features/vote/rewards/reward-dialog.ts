/*
 * Opens the reward dialog as a full-screen page and keeps its component behind a dynamic import,
 * so that importing this module does not load it.
 */
import type { RewardModel } from '#/models/reward'
import { fullScreenPage, show } from '#/navigation'

const rewardDialog = fullScreenPage<{ reward: RewardModel }>('RewardDialog', () =>
  import('./RewardDialog').then((module) => module.RewardDialog),
)

/** Resolves when the user closes the dialog. */
export const showRewardDialog = (reward: RewardModel) => show(rewardDialog({ reward }))
