import { App } from '@capacitor/app'
import { AppLauncher } from '@capacitor/app-launcher'

export const open = async (url: string) => (await AppLauncher.openUrl({ url })).completed

/** The plug-in keeps an address that comes before anybody listens. */
export const onOpened = (listener: (address: string) => void) =>
  App.addListener('appUrlOpen', ({ url }) => listener(url))
