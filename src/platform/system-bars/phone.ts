/*
 * Forwards both calls unchanged to the status bar plug-in of Capacitor.
 */
import { StatusBar, Style } from '@capacitor/status-bar'

export const prepareSystemBars = () => StatusBar.setStyle({ style: Style.Light })

export const showSystemBars = (areShown: boolean) => (areShown ? StatusBar.show() : StatusBar.hide())
