/*
 * Finds the campaigns for two places: the badge for extra candy on purchases, and the slides of
 * the home page. Both resolvers ask the second version of the database function first, and turn to
 * the first version if that one is unavailable or returns no campaigns. For the badge,
 * `nextPauseAt` then works out until when the offer may be promised.
 */
import { BackendError, rpc } from '#/backend'
import { DAY, KOREA_OFFSET, toUtc, type DateTime } from '#/core/date-time'
import { isJsonObject, type JsonObject } from '#/core/json'
import {
  ActivePromotionCampaignsModel,
  homeBannerCampaigns,
  pickLocalizedText,
  type PromotionSurface,
} from '#/models/promotion-campaigns'
import {
  ActivePromotionCampaignsV2Model,
  checkSurface,
  type ActivePromotionCampaignV2Model,
  type PromotionSurfaceV2,
} from '#/models/promotion-campaigns-v2'

import type { HomePromotionSlide, HomePromotionSlides, PaymentBadgePromotion } from '.'

const BOOST_CODE = 'CANDY_BOOST_DAY'

async function call(name: string, args: object): Promise<JsonObject> {
  const response = await rpc(name, { ...args })
  if (isJsonObject(response)) return response
  throw new TypeError(`${name} did not return a JSON object`)
}

const fetchV1 = async (surface: PromotionSurface) =>
  ActivePromotionCampaignsModel.fromJson(await call('get_active_promotion_campaigns', { surface }))

/** Resolves to undefined if the backend does not have this database function (PGRST202) or cannot be reached. */
async function fetchV2(surface: PromotionSurfaceV2): Promise<ActivePromotionCampaignsV2Model | undefined> {
  try {
    const page = await call('get_active_promotion_campaigns_v2', { p_surface: surface })
    const campaigns = ActivePromotionCampaignsV2Model.fromJson(page)
    checkSurface(campaigns, surface)
    return campaigns
  } catch (error) {
    // Other errors, such as a reply of the wrong shape, are passed on, so that they do not quietly
    // lead to the first version.
    const isUnavailable = error instanceof BackendError && (error.code === 'PGRST202' || error.kind === 'NetworkError')
    if (isUnavailable) return undefined
    throw error
  }
}

/** Returns when the event pauses or ends. One that only runs on some weekdays pauses at midnight in Korea. */
export function nextPauseAt(
  { repeatIsoDows, eventEndsAt }: Pick<ActivePromotionCampaignV2Model, 'repeatIsoDows' | 'eventEndsAt'>,
  { micros }: DateTime,
): DateTime {
  // Days since 1970, which began on a Thursday.
  let day = Math.floor((micros + KOREA_OFFSET) / DAY) + 1
  // The start in UTC of the day with the number `day` in Korea, at first tomorrow. It is a
  // function because the loop changes `day`.
  const midnight = () => day * DAY - KOREA_OFFSET
  // Moves on while the event also runs on the day that begins at this midnight. Day 0 gives (0 +
  // 3) % 7 + 1 = 4, the ISO number of Thursday. On a Thursday, [4] stops at once, as Friday is 5,
  // while [1, 4, 5, 6, 7] passes Friday to Monday and stops at the start of Tuesday. The check
  // against the end is what stops the loop for an event on all seven days.
  while (midnight() < eventEndsAt.micros && repeatIsoDows.includes(((day + 3) % 7) + 1)) day++
  // The end wins if it comes before the midnight that was found.
  return toUtc({ ...eventEndsAt, micros: Math.min(midnight(), eventEndsAt.micros) })
}

/** Finds the event that gives extra candy for purchases. */
export async function resolvePaymentBadgePromotion(): Promise<PaymentBadgePromotion | null> {
  const v2 = await fetchV2('PAYMENT_BADGE')
  if (v2 && v2.items.length > 0) {
    const campaign = v2.items.find(({ code }) => code === BOOST_CODE)
    // The second version did return campaigns, so the absence of this one is an answer, and the
    // first version is not asked.
    if (!campaign) return null
    const { multiplierTenths, eventStartsAt: startsAt, eventEndsAt: endsAt } = campaign
    const pausesAt = nextPauseAt(campaign, v2.snapshotAt)
    return { multiplierTenths, extraBonusBps: null, startsAt, endsAt, pausesAt }
  }
  const { items, snapshotAt } = await fetchV1('STORE')
  const campaign = items.find(({ code, showInStore }) => code === BOOST_CODE && showInStore)
  if (!campaign) return null
  const { extraBonusBps, windowStartsAt: startsAt, windowEndsAt: endsAt } = campaign
  // The first version does not return the weekdays. The event may pause at midnight, so it is only promised until then.
  const pausesAt = nextPauseAt({ repeatIsoDows: [], eventEndsAt: endsAt }, snapshotAt)
  return { multiplierTenths: null, extraBonusBps, startsAt, endsAt, pausesAt }
}

function slidesOf(campaigns: Parameters<typeof homeBannerCampaigns>[0], language: string): HomePromotionSlide[] {
  const text = (texts: JsonObject) => pickLocalizedText(texts, language) ?? ''
  return homeBannerCampaigns(campaigns, language).flatMap(({ homeCreative }) => {
    // An empty array adds nothing in `flatMap`, so a campaign without a creative gets no slide.
    if (!homeCreative) return []
    const { bannerId: id, title, image, link, duration } = homeCreative
    return { id, title: text(title), image: text(image), link, duration }
  })
}

export async function resolveHomePromotionSlides(language: string): Promise<HomePromotionSlides> {
  const v2 = await fetchV2('HOME')
  const ownedBannerIds = v2?.campaignOwnedHomeBannerIds ?? []
  if (v2 && v2.items.length > 0) {
    return { ownedBannerIds, slides: slidesOf(v2.items, language) }
  }
  const v1 = await fetchV1('HOME')
  // The ids from the second version are kept even though it had no campaigns, so that banners
  // owned according to either version are hidden from the ordinary ones.
  return {
    ownedBannerIds: [...ownedBannerIds, ...v1.campaignOwnedHomeBannerIds],
    slides: slidesOf(v1.items, language),
  }
}
