import { App } from '@capacitor/app'
import { AppLauncher } from '@capacitor/app-launcher'
import { Browser } from '@capacitor/browser'

export const open = async (url: string) => (await AppLauncher.openUrl({ url })).completed

/** The other style wants a window of its own, which an application with scenes does not get. */
export const openOver = (url: string) => Browser.open({ url, presentationStyle: 'popover' })

/** Fails where nothing is open: the person may have closed it. */
export const closeOver = () => Browser.close().catch(() => undefined)

/** The plug-in keeps an address that comes before anybody listens. */
export const onAppUrlOpen = (listener: (address: string) => void) =>
  App.addListener('appUrlOpen', ({ url }) => listener(url))
