import { logAdRewardEarned, type FreeChargeAdGa4Context } from '#/analytics/ad-analytics'
import { currentUserId } from '#/backend/session'
import { refreshBalances } from '#/features/wallet'
import { showCandyRewardReceiptDialog } from '#/features/wallet/receipt'
import { adRewardKey, type InternalShortformViewResponse } from '#/models/ad-reward'
import { receiptFromLegacyViewResponse } from '#/models/candy-receipt'

import { presentReward } from '../checking/present-reward'
import { pollReward, track } from '../checking/track'
import type { ShortformAd } from './shortform-ad'
import { reportView } from './view-reports'

/** Shows the reward for a watched ad. If the server has not decided yet, polls for its decision. */
export async function handleViewResult(
  { owner, reference }: ShortformAd,
  response: InternalShortformViewResponse,
  { adCategory }: FreeChargeAdGa4Context,
): Promise<void> {
  const { reward, ok, rewardAdded } = response
  if (reward) {
    if (reward.state === 'PENDING') void track(owner, reference)
    else void presentReward(owner, reward)
    return
  }
  // Older servers send only the amount.
  if (ok) await refreshBalances()
  const receipt = receiptFromLegacyViewResponse(response)
  if (!receipt || currentUserId() !== owner) return
  const currency = 'BONUS_STAR_CANDY'
  void logAdRewardEarned({ rewardKey: adRewardKey(reference), adCategory, currency, amount: rewardAdded })
  await showCandyRewardReceiptDialog(receipt)
}

/** Repeats the report of a watched ad, on whatever page the user is, and then shows the reward. */
export async function retryViewReport(ad: ShortformAd, context: FreeChargeAdGa4Context): Promise<void> {
  const { owner, reference } = ad
  const response = await pollReward(owner, reference, () => reportView(ad))
  // The server can reject a repeated report if it received the first one and only the response was lost. The status of
  // the reward then has the result.
  await (response ? handleViewResult(ad, response, context) : track(owner, reference))
}
