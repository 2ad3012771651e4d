export { AdsUnavailable, runWithAdRequestGate, startAdMob } from './admob-gate'
export { AdError, withAdError, type AdSource, type BannerSize, type EarnedReward, type Tapjoy } from './adverts'
export { adverts, isInstalled } from './installed'
export { connectTapjoy } from './start'

/** For administrators on a phone. */
export const openAdInspector = async (): Promise<void> => (await import('./phone/own-plugin')).ownPlugin.openInspector()
