import { StatusBar } from '@capacitor/status-bar'

export const showSystemBars = (areShown: boolean) => (areShown ? StatusBar.show() : StatusBar.hide())
