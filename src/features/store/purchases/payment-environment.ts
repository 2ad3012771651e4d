import { device } from '#/platform/device'
import { Environment } from '#/platform/environment'

/** Whether real money is paid. Outside production that goes by who has installed the application. */
export async function paymentEnvironment(): Promise<'production' | 'sandbox'> {
  if (Environment.currentEnvironment === 'prod') return 'production'
  const installer = await device()
    .then((phone) => phone.installer())
    .catch(() => null)
  return installer === 'com.android.vending' ? 'production' : 'sandbox'
}
