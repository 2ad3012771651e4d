/*
 * Wraps Capacitor's App plug-in: the handler's answer decides whether the back button exits.
 */
import { App } from '@capacitor/app'

export async function onBackRequest(handler: () => boolean): Promise<void> {
  await App.addListener('backButton', () => {
    if (!handler()) void App.exitApp()
  })
}

export const packageInfo = () => App.getInfo()
