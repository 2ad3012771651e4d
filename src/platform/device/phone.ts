/*
 * Reads data about the phone and clears the image cache through native plug-ins, unwrapping their
 * answers to the plain values of `AndroidDevice`.
 */
import { registerPlugin } from '@capacitor/core'
import { Device } from '@capacitor/device'

import type { AndroidBuild, AndroidDevice, NetworkProbe } from './android-device'

/** Our own plug-in in `android/`, because no published one returns so much about the hardware. */
const native = registerPlugin<{
  build(): Promise<AndroidBuild>
  /**
   * Single values come wrapped in an object, since Capacitor plug-ins resolve to objects.
   */
  installer(): Promise<{ name: string | null }>
  cpuInfo(): Promise<{ text: string }>
  probeNetwork(): Promise<NetworkProbe>
  clearCache(): Promise<void>
}>('AndroidDevice')

export const clearPictureCache = (): Promise<void> => native.clearCache()

export const device: AndroidDevice = {
  androidBuild: () => native.build(),
  // The only value from the published Device plug-in instead of our own.
  androidId: async () => (await Device.getId()).identifier,
  installer: async () => (await native.installer()).name,
  cpuInfo: async () => (await native.cpuInfo()).text,
  probeNetwork: () => native.probeNetwork(),
}
