import type { HomePromotionSlide, HomePromotionSlides } from '#/features/campaigns'
import { getLocaleTextFromJson } from '#/l10n'
import type { BannerModel } from '#/models/banner'
import { hasStore } from '#/platform/billing'

/** A banner as the strip shows it. */
export interface Slide extends HomePromotionSlide {
  /** A sales campaign has brought it. */
  readonly isCampaign: boolean
}

/**
 * The campaigns' own slides, each banner once, then what does not belong to a campaign. They promise more for a purchase:
 * where there is no store, nobody sees them.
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
    // Nobody has drawn them for this language.
    .filter(({ image }) => image.trim())
  return [...promoted, ...ordinary]
}
