export { AdsUnavailable, runWithAdRequestGate, startAdMob } from './admob-gate'
export { AdError, withAdError, type AdSource, type BannerSize, type EarnedReward, type Tapjoy } from './adverts'
export { adverts, isInstalled } from './installed'
export { connectTapjoy } from './start'

/** For admins: AdMob's own debugging screen. Only phones have it. */
export const openAdInspector = async (): Promise<void> => (await import('./phone/own-plugin')).ownPlugin.openInspector()
