/*
 * Parses pages of purchase campaigns and rejects those that break the contract. For each campaign,
 * `prepare` checks the raw JSON with its snake_case keys, then the fields are parsed, and `check`
 * compares the parsed values. Parsing does not know which surface was requested, so the caller
 * must pass the parsed page to `checkSurface` as well.
 */
import { formatDateTime, type DateTime } from '#/core/date-time'
import { isJsonObject } from '#/core/json'
import {
  ContractError,
  ensureExactContractKeys,
  eventTime,
  requireStrictInt,
  strictInt,
  strictIntList,
  walletAmount,
} from '#/core/money'
import { dateTime, json, list, nullable, record, text, type RecordOf } from '#/core/record'
import { homeCreative, isEmptyObject } from '#/models/promotion-campaigns'

export type PromotionSurfaceV2 = 'HOME' | 'PAYMENT_BADGE'

const formatList = (numbers: readonly number[]) => `[${numbers.join(', ')}]`
const formatTime = (time: DateTime) => formatDateTime(time).replace('T', ' ')

/** An event that multiplies the candy of purchases on certain weekdays. */
export const ActivePromotionCampaignV2Model = record(
  'ActivePromotionCampaignV2Model',
  {
    campaignId: text,
    campaignVersionId: text,
    code: text,
    displayName: json,
    /** 11 means 1.1 times the candy. */
    multiplierTenths: strictInt,
    eventStartsAt: eventTime,
    eventEndsAt: eventTime,
    /** 1 is Monday. */
    repeatIsoDows: strictIntList,
    homeCreative,
  },
  {
    prepare(campaign, keys) {
      ensureExactContractKeys(campaign, keys)
      const creative = campaign.home_creative
      // Null and an empty object both mean that there is no banner, so they have no id to check.
      if (isJsonObject(creative) && !isEmptyObject(creative)) {
        // This runs on the raw JSON because the shared `homeCreative` field declares the id and
        // the duration as plain `int`, not as `strictInt`.
        requireStrictInt(creative.banner_id ?? null, 'home_creative.banner_id')
        // A missing duration is allowed, because the banner record then uses its default of 3000.
        if (creative.duration) requireStrictInt(creative.duration, 'home_creative.duration')
      }
      return campaign
    },
    check({ multiplierTenths, repeatIsoDows: days, eventStartsAt, eventEndsAt }) {
      // The range is 1.1 to 3 times the candy. A value of 10 would add nothing and is rejected.
      if (multiplierTenths < 11 || multiplierTenths > 30) {
        throw new ContractError(`multiplier_tenths must be within 11..30, got ${multiplierTenths}`)
      }
      if (days.length === 0) throw new ContractError('repeat_iso_dows must not be empty')
      // Starts below the lowest valid day, so the first day passes the order check. [1, 3, 5] is
      // accepted, [1, 3, 3] fails at the second 3 and [5, 2] fails at the 2.
      let before = 0
      for (const day of days) {
        if (day < 1 || day > 7) throw new ContractError(`repeat_iso_dows must be within 1..7, got ${formatList(days)}`)
        if (day <= before) {
          throw new ContractError(`repeat_iso_dows must be unique and sorted ascending, got ${formatList(days)}`)
        }
        before = day
      }
      // Equal times are rejected too, so an event lasts at least one microsecond.
      if (eventStartsAt.micros >= eventEndsAt.micros) {
        const times = `${formatTime(eventStartsAt)} >= ${formatTime(eventEndsAt)}`
        throw new ContractError(`event_starts_at must be before event_ends_at, got ${times}`)
      }
    },
  },
)
export type ActivePromotionCampaignV2Model = RecordOf<typeof ActivePromotionCampaignV2Model>

export const ActivePromotionCampaignsV2Model = record(
  'ActivePromotionCampaignsV2Model',
  {
    items: list(ActivePromotionCampaignV2Model),
    totalCount: walletAmount,
    nextCursor: nullable(text),
    snapshotAt: dateTime,
    campaignOwnedHomeBannerIds: strictIntList,
  },
  {
    prepare: ensureExactContractKeys,
    check({ totalCount }) {
      if (totalCount < 0n) throw new ContractError(`total_count must be non-negative, got ${totalCount}`)
    },
  },
)
export type ActivePromotionCampaignsV2Model = RecordOf<typeof ActivePromotionCampaignsV2Model>

/** Throws if a response for the payment badge contains banners of the home page. */
export function checkSurface(page: ActivePromotionCampaignsV2Model, surface: PromotionSurfaceV2): void {
  if (surface === 'HOME') return
  const owned = page.campaignOwnedHomeBannerIds
  if (owned.length > 0) {
    throw new ContractError(`PAYMENT_BADGE response must not carry HOME ownership, got ${formatList(owned)}`)
  }
  // An empty creative has been parsed to null by now, so only a real banner is found here.
  const campaign = page.items.find((item) => item.homeCreative)
  if (campaign) {
    throw new ContractError(`PAYMENT_BADGE items must not carry home_creative, got campaign ${campaign.campaignId}`)
  }
}
