import { currentUserId } from '#/backend/session'
import { withTimeout } from '#/core/timeout'
import { refreshBalances } from '#/features/wallet'
import { AdError, adverts, withAdError, type Tapjoy } from '#/platform/adverts'
import { Environment } from '#/platform/environment'
import { platform } from '#/platform/runtime'

/** The last call of `setUserId` that has not finished. */
let pendingCall: { readonly userId: string } | undefined

/**
 * Tapjoy grants rewards to the user id that it received last. So there is never a call for a second user while one is
 * pending: they could arrive in the wrong order.
 */
async function setTapjoyUser({ setUserId }: Tapjoy, userId: string): Promise<void> {
  if (pendingCall && pendingCall.userId !== userId)
    throw new AdError('load', '다른 계정의 setUserID 가 아직 종료되지 않음')
  const ownCall = { userId }
  pendingCall = ownCall
  const response = setUserId(userId).finally(() => {
    if (pendingCall === ownCall) pendingCall = undefined
  })
  await withAdError('load', withTimeout(10_000, response, '10s 안에 응답이 오지 않음'))
}

/** Tapjoy reports completed missions directly to our server, which can take hours. */
export async function showTapjoyMissions(signal: AbortSignal): Promise<void> {
  const { tapjoy } = await adverts()
  const userId = currentUserId()!
  await setTapjoyUser(tapjoy, userId)
  signal.throwIfAborted()
  if (currentUserId() !== userId) throw new Error('Another user has signed in')
  await tapjoy.showPlacement('mission', 9, signal, () => void refreshBalances())
}

export async function showPincruxMissions(): Promise<void> {
  const { pincruxIosAppKey, pincruxAndroidAppKey } = Environment
  const key = (platform() === 'ios' ? pincruxIosAppKey : pincruxAndroidAppKey)!
  await (await adverts()).pincrux.startOfferwall(key, currentUserId()!)
  void refreshBalances()
}
