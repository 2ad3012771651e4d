/*
 * Loads and shows one rewarded ad, from AdMob or from Pangle, and starts tracking its reward when
 * the SDK reports one. Both paths need a claim from createClaim, but at different times: AdMob
 * gets it between load and show, Pangle before the load. Both check the signal right before
 * showing, so a cancelled attempt throws instead of opening an ad.
 */
import { logAdImpression, type FreeChargeAdGa4Context } from '#/analytics/ad-analytics'
import { refreshBalances } from '#/features/wallet'
import { AdError, adverts, runWithAdRequestGate, type EarnedReward } from '#/platform/adverts'
import { Environment } from '#/platform/environment'
import { platform } from '#/platform/runtime'

import { track } from '../checking/track'
import { admobBreadcrumbs, sourceData } from './admob-breadcrumbs'
import { createClaim } from './claims'

/** Requests the claim after the ad has loaded, so that an ad that does not load needs none. */
export async function showAdmobAd(signal: AbortSignal): Promise<void> {
  const { admobIosRewardedVideoId, admobAndroidRewardedVideoId } = Environment
  const unitId = (platform() === 'ios' ? admobIosRewardedVideoId : admobAndroidRewardedVideoId)!
  const addBreadcrumb = admobBreadcrumbs(unitId)
  const { source, show } = await runWithAdRequestGate((admob) => admob.loadRewarded(unitId))
  addBreadcrumb('loaded', sourceData(source))
  // The user may have cancelled during the load, and then no claim is requested.
  signal.throwIfAborted()
  const { owner, claim } = await createClaim('admob', unitId)
  const claimId = { claim_id: claim.reference.id }
  addBreadcrumb('claim_issued', claimId)
  signal.throwIfAborted()
  const onEarned = ({ type, amount }: EarnedReward) => {
    addBreadcrumb('earned', { ...claimId, amount, type, ...sourceData(source) })
    // Uses the owner of the claim, because the current user can change while the ad plays.
    void track(owner, claim.reference)
  }
  const onClosed = () => {
    addBreadcrumb('dismissed')
    void refreshBalances()
  }
  try {
    await show({ userId: owner, customData: claim.signedToken }, { onEarned, onClosed })
    addBreadcrumb('showed')
  } catch (error) {
    const { code, message } = error as AdError
    addBreadcrumb('show_failed', { code, message })
    throw error
  }
}

/**
 * Once init has returned true it is not called again. After a false result, the next ad tries
 * again.
 */
let isPangleReady = false

/** Pangle needs the claim to load the ad. */
export async function showPangleAd(signal: AbortSignal, context: FreeChargeAdGa4Context): Promise<void> {
  const { pangle } = await adverts()
  isPangleReady ||= await pangle.init(Environment.pangleAndroidAppId!)
  if (!isPangleReady) throw new AdError('start', 'Pangle SDK 초기화 실패')

  const placementId = Environment.pangleAndroidRewardedVideoId!
  const { owner, claim } = await createClaim('pangle', placementId)
  // Owner u1, platform ANDROID and token abc give "u1,android,v2.abc".
  const mediaExtra = `${owner},${claim.platform.toLowerCase()},v2.${claim.signedToken}`
  if (!(await pangle.load(placementId, mediaExtra))) throw new AdError('load', '광고 로드 실패')
  signal.throwIfAborted()

  // Several events can arrive for one ad, so track can run more than once with the same claim.
  const isShown = await pangle.show((event) => {
    if (event === 'shown') void logAdImpression(context)
    // Each of the other events can be the only one that reports the reward.
    else void track(owner, claim.reference)
  })
  if (!isShown) throw new AdError('show', 'Pangle 광고 표시 실패')
}
