export { AdsUnavailable, runWithAdRequestGate, startAdMob } from './admob-gate'
export { AdError, type BannerSize } from './adverts'
export { adverts, isInstalled } from './installed'
export { connectTapjoy } from './start'
