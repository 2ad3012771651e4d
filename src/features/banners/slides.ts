import type { HomePromotionSlide, HomePromotionSlides } from '#/features/campaigns'
import { getLocaleTextFromJson } from '#/l10n'
import type { BannerModel } from '#/models/banner'
import { hasStore } from '#/platform/billing'

export interface Slide extends HomePromotionSlide {
  /** Whether it belongs to a sales campaign. */
  readonly isCampaign: boolean
}

/**
 * Returns the banners of the campaigns without duplicates, then the ordinary ones. Campaigns promise extra candy for
 * purchases, so they are hidden on phones without a store.
 */
export function slidesOf(banners: readonly BannerModel[], campaigns: HomePromotionSlides | undefined): Slide[] {
  const { slides = [], ownedBannerIds = [] } = campaigns ?? {}
  const promoted = (hasStore() ? slides : [])
    .filter((slide, index) => slides.findIndex(({ id }) => id === slide.id) === index)
    .map((slide) => ({ ...slide, isCampaign: true }))
  const ordinary = banners
    .filter(({ id }) => !ownedBannerIds.includes(id) && !promoted.some((slide) => slide.id === id))
    .map(({ id, title, image, link, duration }) => {
      const texts = { title: getLocaleTextFromJson(title), image: getLocaleTextFromJson(image) }
      return { id, ...texts, link, duration, isCampaign: false }
    })
    // Some banners have no image for the user's language.
    .filter(({ image }) => image.trim())
  return [...promoted, ...ordinary]
}
