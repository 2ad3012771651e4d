import { currentUserId } from '#/backend/session'
import { withTimeout } from '#/core/timeout'
import { refreshBalances } from '#/features/wallet'
import { AdError, adverts, withAdError, type Tapjoy } from '#/platform/adverts'
import { Environment } from '#/platform/environment'
import { platform } from '#/platform/runtime'

/** A message to Tapjoy about who is here, of which it is not known yet whether it has arrived. */
let message: { readonly userId: string } | undefined

/** The wall pays whom it was told of last, so it must never hear of two people at once. */
async function tellTapjoy({ setUserId }: Tapjoy, userId: string): Promise<void> {
  if (message && message.userId !== userId) throw new AdError('load', '다른 계정의 setUserID 가 아직 종료되지 않음')
  const mine = { userId }
  message = mine
  const told = setUserId(userId).finally(() => {
    if (message === mine) message = undefined
  })
  await withAdError('load', withTimeout(10_000, told, '10s 안에 응답이 오지 않음'))
}

/** What a mission brings is between the wall and our server, and may take hours. */
export async function showTapjoyMissions(signal: AbortSignal): Promise<void> {
  const { tapjoy } = await adverts()
  const userId = currentUserId()!
  await tellTapjoy(tapjoy, userId)
  signal.throwIfAborted()
  if (currentUserId() !== userId) throw new Error('Somebody else is here now')
  await tapjoy.showPlacement('mission', 9, signal, () => void refreshBalances())
}

export async function showPincruxMissions(): Promise<void> {
  const { pincruxIosAppKey, pincruxAndroidAppKey } = Environment
  const key = (platform() === 'ios' ? pincruxIosAppKey : pincruxAndroidAppKey)!
  await (await adverts()).pincrux.startOfferwall(key, currentUserId()!)
  void refreshBalances()
}
