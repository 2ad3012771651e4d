export { AdsUnavailable, runWithAdRequestGate, startAdMob } from './admob-gate'
export { AdError, type AdSource, type BannerSize } from './adverts'
export { adverts, isInstalled } from './installed'
export { connectTapjoy } from './start'
