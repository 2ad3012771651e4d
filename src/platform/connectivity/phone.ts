import { Network } from '@capacitor/network'

/** Not `connected`, which is only true if the phone reaches Google's test server. Many networks block that. */
export const hasConnection = async () => (await Network.getStatus()).connectionType !== 'none'
