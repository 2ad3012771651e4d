/*
 * Connects the two offerwall networks to their native plug-ins. Opening an offerwall is a fixed
 * sequence of plug-in calls, each awaited before the next, and failures on that path reach the
 * caller as an `AdError`.
 */
import { registerPlugin, type Plugin } from '@capacitor/core'

import { withAdError, type Pincrux, type Tapjoy } from '../adverts'

// Tapjoy and Pincrux publish no Capacitor plug-ins. The phone projects need their own, with these methods.

const tapjoyPlugin = registerPlugin<
  Plugin & {
    connect(options: { sdkKey: string }): Promise<void>
    setPrivacy(options: { gdpr: number; consent: string; belowConsentAge: number; usPrivacy: string }): Promise<void>
    setUserId(options: { userId: string }): Promise<void>
    /** Resolves when the content can be shown. */
    requestContent(options: { placement: string; entryPoint: number }): Promise<void>
    showContent(): Promise<void>
  }
>('Tapjoy')

export const tapjoy: Tapjoy = {
  async connect(sdkKey) {
    await tapjoyPlugin.connect({ sdkKey })
    await tapjoyPlugin.setPrivacy({ gdpr: 1, consent: '0', belowConsentAge: 2, usPrivacy: '1---' })
  },
  setUserId: (userId) => tapjoyPlugin.setUserId({ userId }),
  async showPlacement(placement, entryPoint, signal, onClosed) {
    await withAdError('load', tapjoyPlugin.requestContent({ placement, entryPoint }))
    // Checked after the load, which cannot be interrupted. If the caller has given up meanwhile,
    // this rejects with the signal's own reason, not an `AdError`, and nothing is shown.
    signal.throwIfAborted()
    // Without this, the listener of an earlier visit would run again when this one closes. The new
    // listener is added before the content is shown, so a quick dismissal is not missed.
    await tapjoyPlugin.removeAllListeners()
    await tapjoyPlugin.addListener('contentDismissed', onClosed)
    await withAdError('show', tapjoyPlugin.showContent())
  },
}

const pincruxPlugin = registerPlugin<{
  init(options: { pubkey: string; usrkey: string }): Promise<void>
  setOfferwallType(options: { type: number }): Promise<void>
  startOfferwall(): Promise<void>
}>('Pincrux')

async function openPincrux(pubkey: string, usrkey: string): Promise<void> {
  await pincruxPlugin.init({ pubkey, usrkey })
  await pincruxPlugin.setOfferwallType({ type: 1 })
  await pincruxPlugin.startOfferwall()
}

export const pincrux: Pincrux = {
  // The three steps share one phase: even a failure of the last one, which opens the offerwall, is
  // reported as 'load'.
  startOfferwall: (publicKey, userId) => withAdError('load', openPincrux(publicKey, userId)),
}
