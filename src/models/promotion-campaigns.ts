import { isJsonObject, type JsonObject } from '#/core/json'
import { ensureExactContractKeys, walletAmount } from '#/core/money'
import {
  bool,
  dateTime,
  int,
  json,
  list,
  nullable,
  record,
  text,
  withDefault,
  type Field,
  type RecordOf,
} from '#/core/record'

export type PromotionSurface = 'HOME' | 'STORE'

/** The banner that a campaign brings to the home. */
export const PromotionCreativeModel = record(
  'PromotionCreativeModel',
  {
    bannerId: int,
    title: json,
    image: json,
    thumbnail: nullable(text),
    link: nullable(text),
    duration: withDefault(int, 3000),
  },
  { prepare: ensureExactContractKeys },
)
export type PromotionCreativeModel = RecordOf<typeof PromotionCreativeModel>

export const isEmptyObject = (value: unknown) => isJsonObject(value) && Object.keys(value).length === 0

const creativeOrNull = nullable(PromotionCreativeModel)
/** The server writes "no creative" as null or as an empty object. */
export const homeCreative: Field<PromotionCreativeModel | null> = {
  ...creativeOrNull,
  fromJson: (value) => (isEmptyObject(value) ? null : creativeOrNull.fromJson(value)),
}

export const ActivePromotionCampaignModel = record(
  'ActivePromotionCampaignModel',
  {
    campaignId: text,
    campaignVersionId: text,
    code: text,
    displayName: json,
    extraBonusBps: int,
    windowStartsAt: dateTime,
    windowEndsAt: dateTime,
    showInStore: bool,
    showHomeBanner: bool,
    homeCreative,
  },
  { prepare: ensureExactContractKeys },
)
export type ActivePromotionCampaignModel = RecordOf<typeof ActivePromotionCampaignModel>

export const ActivePromotionCampaignsModel = record(
  'ActivePromotionCampaignsModel',
  {
    items: list(ActivePromotionCampaignModel),
    totalCount: walletAmount,
    nextCursor: nullable(text),
    snapshotAt: dateTime,
    campaignOwnedHomeBannerIds: list(int),
  },
  { prepare: ensureExactContractKeys },
)
export type ActivePromotionCampaignsModel = RecordOf<typeof ActivePromotionCampaignsModel>

/** A campaign's text in this language, else in Korean, else in English. */
export function pickLocalizedText(texts: JsonObject, language: string): string | undefined {
  for (const code of [language, 'ko', 'en']) {
    const text = texts[code]
    if (typeof text === 'string' && text.trim()) return text.trim()
  }
  return undefined
}

interface BannerCampaign {
  readonly homeCreative: PromotionCreativeModel | null
  /** Only the first version of the campaigns can keep a banner off the home. */
  readonly showHomeBanner?: boolean
}

/** The campaigns whose banner has a title and a picture to show in this language. */
export const homeBannerCampaigns = <Campaign extends BannerCampaign>(
  campaigns: readonly Campaign[],
  language: string,
): Campaign[] =>
  campaigns.filter(
    ({ homeCreative: creative, showHomeBanner = true }) =>
      showHomeBanner &&
      creative !== null &&
      pickLocalizedText(creative.title, language) !== undefined &&
      pickLocalizedText(creative.image, language) !== undefined,
  )
