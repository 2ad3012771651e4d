import { Environment } from '#/platform/environment'
import { platform } from '#/platform/runtime'

import { adverts, isInstalled } from './installed'

/** Called at start-up: Tapjoy only grants rewards to devices that have connected. */
export async function connectTapjoy(): Promise<void> {
  if (!isInstalled('tapjoy')) return
  const { tapjoyIosSdkKey, tapjoyAndroidSdkKey } = Environment
  const key = platform() === 'ios' ? tapjoyIosSdkKey : tapjoyAndroidSdkKey
  if (!key) throw new Error('The configuration has no key for Tapjoy')
  await (await adverts()).tapjoy.connect(key)
}
