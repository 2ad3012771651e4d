export { asyncBannerListProvider } from './banners'
export { CommonBanner } from './CommonBanner'
