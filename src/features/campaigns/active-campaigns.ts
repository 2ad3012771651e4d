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

const boostCode = 'CANDY_BOOST_DAY'

async function call(name: string, args: object): Promise<JsonObject> {
  const answer = await rpc(name, { ...args })
  if (isJsonObject(answer)) return answer
  throw new TypeError(`${name} did not answer with a JSON object`)
}

const fetchOlder = async (surface: PromotionSurface) =>
  ActivePromotionCampaignsModel.fromJson(await call('get_active_promotion_campaigns', { surface }))

/** None when a backend does not have the newer procedure, or cannot be reached. */
async function fetchNewer(surface: PromotionSurfaceV2): Promise<ActivePromotionCampaignsV2Model | undefined> {
  try {
    const page = await call('get_active_promotion_campaigns_v2', { p_surface: surface })
    const campaigns = ActivePromotionCampaignsV2Model.fromJson(page)
    checkSurface(campaigns, surface)
    return campaigns
  } catch (error) {
    const isUnavailable = error instanceof BackendError && (error.code === 'PGRST202' || error.kind === 'NetworkError')
    if (isUnavailable) return undefined
    throw error
  }
}

/** An event of some days of the week pauses at midnight in Korea, however far away its end is. */
export function nextPauseAt(
  { repeatIsoDows, eventEndsAt }: Pick<ActivePromotionCampaignV2Model, 'repeatIsoDows' | 'eventEndsAt'>,
  { micros }: DateTime,
): DateTime {
  // Days since 1970, which began on a Thursday.
  let day = Math.floor((micros + KOREA_OFFSET) / DAY) + 1
  const midnight = () => day * DAY - KOREA_OFFSET
  while (midnight() < eventEndsAt.micros && repeatIsoDows.includes(((day + 3) % 7) + 1)) day++
  return toUtc({ ...eventEndsAt, micros: Math.min(midnight(), eventEndsAt.micros) })
}

/** The event that multiplies what a purchase gives. */
export async function resolvePaymentBadgePromotion(): Promise<PaymentBadgePromotion | null> {
  const newer = await fetchNewer('PAYMENT_BADGE')
  if (newer && newer.items.length > 0) {
    const campaign = newer.items.find(({ code }) => code === boostCode)
    if (!campaign) return null
    const { multiplierTenths, eventStartsAt: startsAt, eventEndsAt: endsAt } = campaign
    const pausesAt = nextPauseAt(campaign, newer.snapshotAt)
    return { multiplierTenths, extraBonusBps: null, startsAt, endsAt, pausesAt }
  }
  const { items, snapshotAt } = await fetchOlder('STORE')
  const campaign = items.find(({ code, showInStore }) => code === boostCode && showInStore)
  if (!campaign) return null
  const { extraBonusBps, windowStartsAt: startsAt, windowEndsAt: endsAt } = campaign
  // It does not name the days of the week, so that tomorrow has to be asked about tomorrow.
  const pausesAt = nextPauseAt({ repeatIsoDows: [], eventEndsAt: endsAt }, snapshotAt)
  return { multiplierTenths: null, extraBonusBps, startsAt, endsAt, pausesAt }
}

function slidesOf(campaigns: Parameters<typeof homeBannerCampaigns>[0], language: string): HomePromotionSlide[] {
  const text = (texts: JsonObject) => pickLocalizedText(texts, language) ?? ''
  return homeBannerCampaigns(campaigns, language).flatMap(({ homeCreative }) => {
    if (!homeCreative) return []
    const { bannerId: id, title, image, link, duration } = homeCreative
    return { id, title: text(title), image: text(image), link, duration }
  })
}

/** What the campaigns show on the home, in a language that they have. */
export async function resolveHomePromotionSlides(language: string): Promise<HomePromotionSlides> {
  const newer = await fetchNewer('HOME')
  const ownedBannerIds = newer?.campaignOwnedHomeBannerIds ?? []
  if (newer && newer.items.length > 0) {
    return { ownedBannerIds, slides: slidesOf(newer.items, language) }
  }
  const older = await fetchOlder('HOME')
  return {
    ownedBannerIds: [...ownedBannerIds, ...older.campaignOwnedHomeBannerIds],
    slides: slidesOf(older.items, language),
  }
}
