import { devOption } from './dev-option'

export { devOption }

type Platform = 'android' | 'ios' | 'web'
type Lifecycle = 'resumed' | 'paused'

interface PackageInfo {
  readonly name: string
  readonly version: string
  readonly build: string
}

interface Shell {
  getPlatform(): Platform
  readonly PluginHeaders?: readonly { readonly name: string }[]
}

/** On a phone Capacitor defines this object before any script runs. */
const shell = () => (globalThis as { Capacitor?: Shell }).Capacitor

/** Whether the app runs in Capacitor on a phone, where native plug-ins are available. */
export const isNative = (): boolean => (shell()?.getPlatform() ?? 'web') !== 'web'

/** In development a browser can count as an Android phone: see `devOption`. */
export function platform(): Platform {
  if (isNative()) return shell()!.getPlatform()
  return devOption('device') === 'android' ? 'android' : 'web'
}

export const isMobile = (): boolean => platform() !== 'web'

/** Whether the installed app contains the plug-in with this native name. */
export const hasPlugin = (name: string): boolean =>
  shell()?.PluginHeaders?.some((plugin) => plugin.name === name) ?? false

/** Calls the listener when the app moves to the foreground or the background. Returns an unsubscribe function. */
export function onLifecycle(listener: (state: Lifecycle) => void): () => void {
  const notify = () => listener(document.visibilityState === 'visible' ? 'resumed' : 'paused')
  document.addEventListener('visibilitychange', notify)
  return () => document.removeEventListener('visibilitychange', notify)
}

export const onResume = (listener: () => void): (() => void) =>
  onLifecycle((state) => {
    if (state === 'resumed') listener()
  })

/** Handles the phone's back button. If the handler returns false, the app closes. Does nothing in a browser. */
export function onBackRequest(handler: () => boolean): void {
  if (isNative()) void import('./phone').then((phone) => phone.onBackRequest(handler))
}

export const packageInfo = async (): Promise<PackageInfo> =>
  isNative() ? (await import('./phone')).packageInfo() : { name: 'Quorvi', version: __APP_VERSION__, build: '1' }
