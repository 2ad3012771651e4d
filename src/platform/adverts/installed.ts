import { hasPlugin, isNative } from '#/platform/runtime'

import type { Adverts } from './adverts'

export const adverts = async (): Promise<Adverts> =>
  (isNative() ? await import('./phone') : await import('./browser')).adverts

const plugins: Readonly<Record<keyof Adverts, readonly string[]>> = {
  admob: ['AdMob', 'Adverts'],
  pangle: ['Pangle'],
  tapjoy: ['Tapjoy'],
  pincrux: ['Pincrux'],
}

/** Whether this device can show the network's ads. Browsers simulate them, but only with the local backend. */
export const isInstalled = (network: keyof Adverts): boolean =>
  isNative() ? plugins[network].every(hasPlugin) : import.meta.env.VITE_ENVIRONMENT === 'local'
