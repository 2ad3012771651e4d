export { BannerAdWidget } from './BannerAdWidget'
