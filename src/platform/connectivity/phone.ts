import { Network } from '@capacitor/network'

/** Not `connected`: that also wants Google's test server, which many networks block. */
export const hasConnection = async () => (await Network.getStatus()).connectionType !== 'none'
