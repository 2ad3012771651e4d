import { BackendError, isRejected, rpc } from '#/backend'
import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { pause } from '#/core/pause'
import { refreshWallet } from '#/features/wallet'
import { adRewardKey, AdRewardStatusModel, ensureStatusOf, type AdRewardReference } from '#/models/ad-reward'
import { addTopLayer } from '#/ui/feedback/top-layer'

import { presentReward } from './present-reward'
import { adRewardRecoveryProvider } from './recovery'
import { RewardCheckingNotice } from './RewardCheckingNotice'

/** Seconds before each question: the networks' servers take their time. */
const pauses = [0, 1, 2, 4, 8, 15, 30]

type Question<Answer> = () => Promise<Answer | undefined>

/** What the server answers within a minute, as long as the person is here. What it decides later shows in the balance. */
async function awaitAnswer<Answer>(owner: string, ask: Question<Answer>): Promise<Answer | undefined> {
  for (const seconds of pauses) {
    await pause(seconds * 1_000)
    if (currentUserId() !== owner) return undefined
    try {
      const answer = await ask()
      if (answer) return answer
    } catch (error) {
      if (!(error instanceof BackendError) || isRejected(error)) throw error
    }
  }
  setTimeout(() => void refreshWallet(), 60_000)
  return undefined
}

/** The server's decision; nothing while there is none. */
async function getDecision(reference: AdRewardReference): Promise<AdRewardStatusModel | undefined> {
  const { type: p_reference_type, id: p_reference_id } = reference
  const answer = await rpc('get_ad_reward_status', { p_reference_type, p_reference_id })
  const status = ensureStatusOf(reference, AdRewardStatusModel.fromJson(answer))
  return status.state === 'PENDING' ? undefined : status
}

/** Asks about a reward until there is an answer, and says so on screen; one question at a time is enough for each. */
export async function pollReward<Answer>(
  owner: string,
  reference: AdRewardReference,
  ask: Question<Answer>,
): Promise<Answer | undefined> {
  const { checking } = adRewardRecoveryProvider.getState()
  const check = { owner, key: adRewardKey(reference) }
  if (currentUserId() !== owner || checking.some(({ key }) => key === check.key)) return undefined
  adRewardRecoveryProvider.setState({ checking: [...checking, check] })
  // Seen wherever the person goes meanwhile.
  const hideNotice = addTopLayer(<RewardCheckingNotice check={check} />)
  try {
    return await awaitAnswer(owner, ask)
  } catch (error) {
    logger.error('Nobody knows what became of a reward', error)
    return undefined
  } finally {
    hideNotice()
    adRewardRecoveryProvider.setState((state) => ({ checking: state.checking.filter((one) => one !== check) }))
  }
}

/**
 * Asks what became of a reward until the server has decided, and then shows the candy: once, however often this is
 * called.
 */
export async function track(owner: string, reference: AdRewardReference): Promise<void> {
  const status = await pollReward(owner, reference, () => getDecision(reference))
  if (status) void presentReward(owner, status)
}
