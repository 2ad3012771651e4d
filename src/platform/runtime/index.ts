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

/** On a phone the shell lays this into the page before any script runs. */
const shell = () => (globalThis as { Capacitor?: Shell }).Capacitor

/** Whether the application runs in its shell on a phone, with the phone's own services. */
export const isNative = (): boolean => (shell()?.getPlatform() ?? 'web') !== 'web'

/** Where we run; a browser can count as an Android phone (see `devOption`). */
export function platform(): Platform {
  if (isNative()) return shell()!.getPlatform()
  return devOption('device') === 'android' ? 'android' : 'web'
}

export const isMobile = (): boolean => platform() !== 'web'

/** Whether this build of the phone application has a plug-in, under its native name. */
export const hasPlugin = (name: string): boolean =>
  shell()?.PluginHeaders?.some((plugin) => plugin.name === name) ?? false

/** Tells each time that the application comes to the front or leaves it. Answers how to stop that. */
export function onLifecycle(listener: (state: Lifecycle) => void): () => void {
  const tell = () => listener(document.visibilityState === 'visible' ? 'resumed' : 'paused')
  document.addEventListener('visibilitychange', tell)
  return () => document.removeEventListener('visibilitychange', tell)
}

export const onResume = (listener: () => void): (() => void) =>
  onLifecycle((state) => {
    if (state === 'resumed') listener()
  })

/** The phone's back button; the application closes when the handler answers false. A browser has no such button. */
export function onBackRequest(handler: () => boolean): void {
  if (isNative()) void import('./phone').then((phone) => phone.onBackRequest(handler))
}

export const packageInfo = async (): Promise<PackageInfo> =>
  isNative() ? (await import('./phone')).packageInfo() : { name: 'Quorvi', version: __APP_VERSION__, build: '1' }
