import { Environment } from '#/platform/environment'
import { platform } from '#/platform/runtime'

import { adverts, isInstalled } from './installed'

/** The wall pays only people whose phone has been in touch with it. */
export async function connectTapjoy(): Promise<void> {
  if (!isInstalled('tapjoy')) return
  const { tapjoyIosSdkKey, tapjoyAndroidSdkKey } = Environment
  const key = platform() === 'ios' ? tapjoyIosSdkKey : tapjoyAndroidSdkKey
  if (!key) throw new Error('The configuration has no key for Tapjoy')
  await (await adverts()).tapjoy.connect(key)
}
