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

/** Shows what the server gives for a film, or waits for its decision. */
export async function handleViewResult(
  { owner, reference }: ShortformAd,
  view: InternalShortformViewResponse,
  { adCategory }: FreeChargeAdGa4Context,
): Promise<void> {
  const { reward, ok, rewardAdded } = view
  if (reward) {
    if (reward.state === 'PENDING') void track(owner, reference)
    else void presentReward(owner, reward)
    return
  }
  // Older servers only say how much there was.
  if (ok) await refreshBalances()
  const receipt = receiptFromLegacyViewResponse(view)
  if (!receipt || currentUserId() !== owner) return
  const currency = 'BONUS_STAR_CANDY'
  void logAdRewardEarned({ rewardKey: adRewardKey(reference), adCategory, currency, amount: rewardAdded })
  await showCandyRewardReceiptDialog(receipt)
}

/** Goes on telling the server that a film was watched, wherever the person is by then. */
export async function retryViewReport(film: ShortformAd, ad: FreeChargeAdGa4Context): Promise<void> {
  const { owner, reference } = film
  const view = await pollReward(owner, reference, () => reportView(film))
  // A server that has counted a report whose answer was lost may refuse the next one: then the reward itself tells.
  await (view ? handleViewResult(film, view, ad) : track(owner, reference))
}
