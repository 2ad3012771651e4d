import { Network } from '@capacitor/network'

export const isConnected = async () => (await Network.getStatus()).connected
