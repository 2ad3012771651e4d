import { App } from '@capacitor/app'
import { AppLauncher } from '@capacitor/app-launcher'
import { Browser } from '@capacitor/browser'

export const open = async (url: string) => (await AppLauncher.openUrl({ url })).completed

/** The default style needs a window of its own, which an app with scenes does not get. */
export const openOver = (url: string) => Browser.open({ url, presentationStyle: 'popover' })

/** `close` rejects if the user has already closed the page. */
export const closeOver = () => Browser.close().catch(() => undefined)

/** The plug-in retains a URL that arrives before there is a listener. */
export const onAppUrlOpen = (listener: (url: string) => void) =>
  App.addListener('appUrlOpen', ({ url }) => listener(url))
