import type { WalletCurrency } from '#/models/wallet-summary'

import { candyNames } from './candy-names'
import { logEvent } from './events'
import { enqueue } from './outbox/enqueue'
import { eventParameters } from './parameters'

/** An ad of the free-candy station, as its analytics events describe it. */
export interface FreeChargeAdGa4Context {
  readonly adPlatform: 'AdMob' | 'internal-shortform' | 'Pangle'
  readonly adSource: 'AdMob' | 'internal' | 'Pangle'
  /** Null for our own videos. */
  readonly adUnitName: string | null
  readonly adCategory: string
  readonly rewardAmount: number
}

const section_name = '광고에서 코튼캔디 받기'
const virtual_currency_name = candyNames.COTTON_CANDY

const textsOf = ({ adPlatform, adSource, adUnitName, adCategory }: FreeChargeAdGa4Context) => ({
  ad_platform: adPlatform,
  ad_source: adSource,
  ad_format: 'rewarded',
  ad_unit_name: adUnitName,
  section_name,
  ad_category: adCategory,
})

const lastTaps = new Map<string, number>()

/** A second tap within a second is an accidental double tap and is not reported. */
function isNewTap(name: string): boolean {
  const time = performance.now()
  if (time - (lastTaps.get(name) ?? -Infinity) < 1_000) return false
  lastTaps.set(name, time)
  return true
}

export async function logAdRequest(network: string, adCategory: string, rewardAmount: number): Promise<void> {
  if (!isNewTap(`ad_request:${network}`)) return
  await logEvent(
    'ad_request',
    { section_name, ad_category: adCategory, virtual_currency_name },
    { reward_amount: rewardAmount },
  )
}

export async function logMissionClick(network: string, missionCategory: string): Promise<void> {
  if (isNewTap(`click_mission:${network}`)) await logEvent('click_mission', { mission_category: missionCategory })
}

/** Call it when the ad begins to play. */
export const logAdImpression = (ad: FreeChargeAdGa4Context) =>
  logEvent('ad_impression', { ...textsOf(ad), virtual_currency_name }, { reward_amount: ad.rewardAmount })

/** Call it when the user opens the ad's link. */
export const logAdCtaClick = (ad: FreeChargeAdGa4Context, destinationType: string | null) =>
  logEvent('ad_cta_click', { ...textsOf(ad), destination_type: destinationType })

interface AdReward {
  /** From `adRewardKey`. Each key is reported once. */
  readonly rewardKey: string
  readonly adCategory: string
  readonly currency: WalletCurrency
  readonly amount: number
}

/** Reports candy earned by an ad. Resolves to false if storing the event failed: then it has to be called again. */
export async function logAdRewardEarned({ rewardKey, adCategory, currency, amount }: AdReward): Promise<boolean> {
  const texts = {
    virtual_currency_name: candyNames[currency],
    earn_method: '광고 리워드',
    section_name,
    ad_category: adCategory,
  }
  const parameters = eventParameters(texts, { reward_amount: amount })
  return (await enqueue({ kind: 'earnVirtualCurrency', id: rewardKey, payload: { parameters } })) !== 'failed'
}
