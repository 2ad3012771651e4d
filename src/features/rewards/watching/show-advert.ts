/*
 * Loads and shows rewarded adverts of two networks, each tied to a claim. The owner and the signed
 * token of the claim travel with the advert, and its reference is tracked once the network reports
 * a reward. A failed step or an aborted signal rejects, which ends the show for the caller.
 */
import { logAdImpression, type FreeChargeAdGa4Context } from '#/analytics/ad-analytics'
import { withTimeLimit } from '#/core/time-limit'
import { refreshBalances } from '#/features/wallet'
import { AdError, adverts, runWithAdRequestGate } from '#/platform/adverts'
import { Environment } from '#/platform/environment'
import { platform } from '#/platform/runtime'

import { track } from '../checking/track'
import { createAdmobClaim, createPangleClaim } from './claims'

/** AdMob takes the claim once the advert has come. */
export async function showAdmobAdvert(signal: AbortSignal): Promise<void> {
  const { admobIosRewardedVideoId, admobAndroidRewardedVideoId } = Environment
  const unitId = (platform() === 'ios' ? admobIosRewardedVideoId : admobAndroidRewardedVideoId)!
  const advert = await runWithAdRequestGate((admob) => admob.loadRewarded(unitId))
  // Loading does not know the signal, so an abort is noticed only between the steps. Here it
  // prevents a claim for an advert that nobody waits for.
  signal.throwIfAborted()
  const { owner, claim } = await createAdmobClaim(unitId)
  signal.throwIfAborted()
  await advert.show(
    { userId: owner, customData: claim.signedToken },
    { onEarned: () => void track(owner, claim.reference), onClosed: () => void refreshBalances() },
  )
}

/**
 * Shared by all calls: after one successful start the SDK is not started again, while a failed
 * start leaves this false and the next call tries once more.
 */
let isPangleReady = false

/** Pangle wants the claim with the request, and may report the reward under several names. */
export async function showPangleAdvert(signal: AbortSignal, context: FreeChargeAdGa4Context): Promise<void> {
  const { pangle } = await adverts()
  isPangleReady ||= await pangle.init(Environment.pangleAndroidAppId!)
  if (!isPangleReady) throw new AdError('start', 'Pangle SDK 초기화 실패')

  const placementId = Environment.pangleAndroidRewardedVideoId!
  const { owner, claim } = await createPangleClaim(placementId)
  // Owner 'u1', platform 'ANDROID' and token 't' become 'u1,android,v2.t'.
  const mediaExtra = `${owner},${claim.platform.toLowerCase()},v2.${claim.signedToken}`
  const isLoaded = await withTimeLimit(5_000, pangle.load(placementId, mediaExtra), '광고 로드 시간 초과')
  if (!isLoaded) throw new AdError('load', '광고 로드 실패')
  signal.throwIfAborted()

  // Each event other than 'shown' counts as a reward and tracks the same reference.
  const isShown = await pangle.show((event) => {
    if (event === 'shown') void logAdImpression(context)
    else void track(owner, claim.reference)
  })
  if (!isShown) throw new AdError('show', 'Pangle 광고 표시 실패')
}
