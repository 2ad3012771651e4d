import { logAdImpression, type FreeChargeAdGa4Context } from '#/analytics/ad-analytics'
import { refreshBalances } from '#/features/wallet'
import { AdError, adverts, runWithAdRequestGate, type EarnedReward } from '#/platform/adverts'
import { Environment } from '#/platform/environment'
import { platform } from '#/platform/runtime'

import { track } from '../checking/track'
import { admobBreadcrumbs, sourceData } from './admob-breadcrumbs'
import { createAdmobClaim, createPangleClaim } from './claims'

/** AdMob takes the claim once the advert has come. */
export async function showAdmobAd(signal: AbortSignal): Promise<void> {
  const { admobIosRewardedVideoId, admobAndroidRewardedVideoId } = Environment
  const unitId = (platform() === 'ios' ? admobIosRewardedVideoId : admobAndroidRewardedVideoId)!
  const mark = admobBreadcrumbs(unitId)
  const { source, show } = await runWithAdRequestGate((admob) => admob.loadRewarded(unitId))
  mark('loaded', sourceData(source))
  signal.throwIfAborted()
  const { owner, claim } = await createAdmobClaim(unitId)
  const claimId = { claim_id: claim.reference.id }
  mark('claim_issued', claimId)
  signal.throwIfAborted()
  const onEarned = ({ type, amount }: EarnedReward) => {
    mark('earned', { ...claimId, amount, type, ...sourceData(source) })
    void track(owner, claim.reference)
  }
  const onClosed = () => {
    mark('dismissed')
    void refreshBalances()
  }
  try {
    await show({ userId: owner, customData: claim.signedToken }, { onEarned, onClosed })
    mark('showed')
  } catch (error) {
    const { code, message } = error as AdError
    mark('show_failed', { code, message })
    throw error
  }
}

let isPangleReady = false

/** Pangle wants the claim with the request, and may report the reward under several names. */
export async function showPangleAd(signal: AbortSignal, context: FreeChargeAdGa4Context): Promise<void> {
  const { pangle } = await adverts()
  isPangleReady ||= await pangle.init(Environment.pangleAndroidAppId!)
  if (!isPangleReady) throw new AdError('start', 'Pangle SDK 초기화 실패')

  const placementId = Environment.pangleAndroidRewardedVideoId!
  const { owner, claim } = await createPangleClaim(placementId)
  const mediaExtra = `${owner},${claim.platform.toLowerCase()},v2.${claim.signedToken}`
  if (!(await pangle.load(placementId, mediaExtra))) throw new AdError('load', '광고 로드 실패')
  signal.throwIfAborted()

  const isShown = await pangle.show((event) => {
    if (event === 'shown') void logAdImpression(context)
    else void track(owner, claim.reference)
  })
  if (!isShown) throw new AdError('show', 'Pangle 광고 표시 실패')
}
