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

/** The banner of a campaign on the home page. */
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
/** Without a creative the server sends null or an empty object. */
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

/** Falls back to Korean, then to English. */
export function pickLocalizedText(texts: JsonObject, language: string): string | undefined {
  for (const code of [language, 'ko', 'en']) {
    const text = texts[code]
    if (typeof text === 'string' && text.trim()) return text.trim()
  }
  return undefined
}

interface BannerCampaign {
  readonly homeCreative: PromotionCreativeModel | null
  /** Only the first version of the campaigns has this setting. In the second one every banner is shown. */
  readonly showHomeBanner?: boolean
}

/** Returns the campaigns with a banner that has a title and an image for the language. */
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
