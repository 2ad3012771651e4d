import type { WalletCurrency } from '#/models/wallet-summary'

import { candyNames } from './candy-names'
import { logEvent } from './events'
import { enqueue } from './outbox/enqueue'
import { eventParameters } from './parameters'

/** What the free charge station knows of an advert that it offers. */
export interface FreeChargeAdGa4Context {
  readonly adPlatform: 'AdMob' | 'internal-shortform' | 'Pangle'
  readonly adSource: 'AdMob' | 'internal' | 'Pangle'
  /** None for our own videos. */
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

/** Somebody who taps twice in a second has wanted it once. */
function isNewTap(name: string): boolean {
  const time = performance.now()
  if (time - (lastTaps.get(name) ?? -Infinity) < 1_000) return false
  lastTaps.set(name, time)
  return true
}

/** The person asks for an advert of a network. */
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

/** An advert has begun to play. */
export const logAdImpression = (ad: FreeChargeAdGa4Context) =>
  logEvent('ad_impression', { ...textsOf(ad), virtual_currency_name }, { reward_amount: ad.rewardAmount })

/** The person has followed an advert's link. */
export const logAdCtaClick = (ad: FreeChargeAdGa4Context, destinationType: string | null) =>
  logEvent('ad_cta_click', { ...textsOf(ad), destination_type: destinationType })

interface AdReward {
  /** What `adRewardKey` makes of its reference: the reward counts once under it. */
  readonly rewardKey: string
  readonly adCategory: string
  readonly currency: WalletCurrency
  readonly amount: number
}

/** Reports candy that an advert has brought. False when that could not be written down and has to be told again. */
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
