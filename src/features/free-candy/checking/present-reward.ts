import { logAdRewardEarned } from '#/analytics/ad-analytics'
import { rpc } from '#/backend'
import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { walletApplier } from '#/features/wallet'
import { candyRewardReceiptDialog } from '#/features/wallet/receipt'
import { texts } from '#/l10n'
import { adRewardKey, type AdRewardReference, type AdRewardStatusModel } from '#/models/ad-reward'
import { receiptFromAdRewardStatus } from '#/models/candy-receipt'
import { show } from '#/navigation'
import { showSimpleDialog } from '#/ui/dialogs'

import { categoryOfReward } from '../station/networks'
import { pendingAdRewards } from './pending-ad-rewards'

/** Tells the server that the user has seen the result. Never rejects. Not retried, because nothing depends on it. */
async function acknowledge(owner: string, reference: AdRewardReference): Promise<void> {
  const { type: p_reference_type, id: p_reference_id } = reference
  try {
    await pendingAdRewards.markAckPending(owner, reference)
    if (currentUserId() !== owner) return
    await rpc('acknowledge_ad_reward', { p_reference_type, p_reference_id })
    await pendingAdRewards.remove(owner, reference)
  } catch (error) {
    logger.error('Acknowledging an ad reward failed', error)
  }
}

function reportEarning({ reference, grant }: AdRewardStatusModel): void {
  if (!grant || grant.amount <= 0n) return
  void logAdRewardEarned({
    rewardKey: adRewardKey(reference),
    adCategory: categoryOfReward(reference.type),
    currency: grant.currency,
    amount: Number(grant.amount),
  })
}

function showGrant(status: AdRewardStatusModel): Promise<unknown> {
  const receipt = receiptFromAdRewardStatus(status)
  if (receipt) return show(candyRewardReceiptDialog({ receipt, isDismissible: false }))
  return showSimpleDialog({ title: texts().candyAdded, content: texts().balanceRefreshesShortly })
}

/** The keys of the rewards that were presented. An ad network can report a reward more than once. */
const presented = new Set<string>()
let lastDialog: Promise<unknown> = Promise.resolve()

/**
 * Updates the wallet and shows the candy that was granted for an ad. Several dialogs are shown sequentially. A denied
 * reward shows nothing.
 */
export function presentReward(owner: string, status: AdRewardStatusModel): Promise<unknown> {
  const key = adRewardKey(status.reference)
  if (presented.has(key) || currentUserId() !== owner) return Promise.resolve()
  presented.add(key)
  walletApplier()(status.wallet)
  if (status.state !== 'GRANTED') return acknowledge(owner, status.reference)
  reportEarning(status)
  lastDialog = lastDialog.then(() => {
    if (currentUserId() !== owner) return undefined
    const closed = showGrant(status)
    void acknowledge(owner, status.reference)
    return closed
  })
  return lastDialog
}
