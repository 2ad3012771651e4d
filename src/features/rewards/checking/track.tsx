import { BackendError, callProcedure } from '#/backend'
import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { adRewardKey, AdRewardStatusModel, ensureStatusOf, type AdRewardReference } from '#/models/ad-reward'
import { addLayer } from '#/ui/notices/layers'

import { presentReward } from './present-reward'
import { adRewardRecoveryProvider } from './recovery'
import { RewardCheckingNotice } from './RewardCheckingNotice'

/** Seconds before each question: the networks' servers take their time. */
const pauses = [0, 1, 2, 4, 8, 15, 30]

/** Nothing when the answer was lost, which says nothing about the reward. */
async function getAdRewardStatus(reference: AdRewardReference): Promise<AdRewardStatusModel | undefined> {
  const { type: p_reference_type, id: p_reference_id } = reference
  try {
    const answer = await callProcedure('get_ad_reward_status', { p_reference_type, p_reference_id })
    return ensureStatusOf(reference, AdRewardStatusModel.fromJson(answer))
  } catch (error) {
    if (error instanceof BackendError && error.kind === 'NetworkError') return undefined
    throw error
  }
}

/** What the server has decided within a minute, as long as the person is here. */
async function awaitDecision(owner: string, reference: AdRewardReference): Promise<AdRewardStatusModel | undefined> {
  for (const pause of pauses) {
    await new Promise((resolve) => setTimeout(resolve, pause * 1_000))
    if (currentUserId() !== owner) return undefined
    const status = await getAdRewardStatus(reference)
    if (status && status.state !== 'PENDING') return status
  }
  return undefined
}

// Seen wherever the person goes meanwhile.
addLayer(<RewardCheckingNotice />)

/**
 * Asks what became of a reward until the server has decided, and then shows the candy: once, however often this is
 * called. What takes longer shows in the balance when the person comes back.
 */
export async function track(owner: string, reference: AdRewardReference): Promise<void> {
  const { checking } = adRewardRecoveryProvider.getState()
  const check = { owner, key: adRewardKey(reference) }
  if (currentUserId() !== owner || checking.some(({ key }) => key === check.key)) return
  adRewardRecoveryProvider.setState({ checking: [...checking, check] })
  try {
    const status = await awaitDecision(owner, reference)
    if (status) void presentReward(owner, status)
  } catch (error) {
    logger.error('Nobody knows what became of a reward', error)
  } finally {
    adRewardRecoveryProvider.setState((state) => ({ checking: state.checking.filter((one) => one !== check) }))
  }
}
