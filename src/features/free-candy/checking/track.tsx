import { isRejected, rpc } from '#/backend'
import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { pause } from '#/core/pause'
import { refreshWallet } from '#/features/wallet'
import { adRewardKey, AdRewardStatusModel, ensureStatusOf, type AdRewardReference } from '#/models/ad-reward'
import { addTopLayer } from '#/ui/feedback/top-layer'

import { presentReward } from './present-reward'
import { adRewardRecoveryProvider } from './recovery'
import { RewardCheckingNotice } from './RewardCheckingNotice'

/** In seconds before each request, a minute in all: the networks' servers report a view with a delay. */
const delays = [0, 1, 2, 4, 8, 15, 30]

/** Resolves to undefined if there is no result yet. */
type Request<Result> = () => Promise<Result | undefined>

/**
 * Repeats the request until it has a result. Returns undefined after a minute, or if the user has signed out. Candy that
 * is granted later only shows in the balance.
 */
async function poll<Result>(owner: string, request: Request<Result>): Promise<Result | undefined> {
  for (const seconds of delays) {
    await pause(seconds * 1_000)
    if (currentUserId() !== owner) return undefined
    try {
      const result = await request()
      if (result) return result
    } catch (error) {
      if (isRejected(error)) throw error
      logger.warning('Polling for an ad reward failed, retrying', error)
    }
  }
  setTimeout(() => void refreshWallet(), 60_000)
  return undefined
}

/** Resolves to undefined while the reward is pending. */
async function fetchDecision(reference: AdRewardReference): Promise<AdRewardStatusModel | undefined> {
  const { type: p_reference_type, id: p_reference_id } = reference
  const response = await rpc('get_ad_reward_status', { p_reference_type, p_reference_id })
  const status = ensureStatusOf(reference, AdRewardStatusModel.fromJson(response))
  return status.state === 'PENDING' ? undefined : status
}

/**
 * Polls for the result of a reward and shows a notice while it does. Returns undefined if there is none, or if the same
 * reward is already polled. Never rejects.
 */
export async function pollReward<Result>(
  owner: string,
  reference: AdRewardReference,
  request: Request<Result>,
): Promise<Result | undefined> {
  const { checking } = adRewardRecoveryProvider.getState()
  const check = { owner, key: adRewardKey(reference) }
  if (currentUserId() !== owner || checking.some(({ key }) => key === check.key)) return undefined
  adRewardRecoveryProvider.setState({ checking: [...checking, check] })
  // In the top layer, because the user can open other pages while it polls.
  const hideNotice = addTopLayer(<RewardCheckingNotice check={check} />)
  try {
    return await poll(owner, request)
  } catch (error) {
    logger.error('Polling for an ad reward failed', error)
    return undefined
  } finally {
    hideNotice()
    adRewardRecoveryProvider.setState((state) => ({ checking: state.checking.filter((one) => one !== check) }))
  }
}

/** Polls until the server has decided about a reward, and then shows the candy. Idempotent: it is shown once. */
export async function track(owner: string, reference: AdRewardReference): Promise<void> {
  const status = await pollReward(owner, reference, () => fetchDecision(reference))
  if (status) void presentReward(owner, status)
}
