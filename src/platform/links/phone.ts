import { AppLauncher } from '@capacitor/app-launcher'

export const open = async (url: string) => (await AppLauncher.openUrl({ url })).completed
