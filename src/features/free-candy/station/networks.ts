import type { AdRewardReferenceType } from '#/models/ad-reward'
import { isInstalled } from '#/platform/adverts'
import { Environment } from '#/platform/environment'

/** Whose adverts pay cotton candy; the short films are our own. */
const adNetworks = ['admob', 'internal-shortform', 'pangle'] as const
/** Whose missions pay bonus star candy. */
const missionNetworks = ['tapjoy', 'pincrux'] as const

export type AdNetwork = (typeof adNetworks)[number]
export type MissionNetwork = (typeof missionNetworks)[number]
export type Network = AdNetwork | MissionNetwork

/** People know the networks by regions; the reports know them by these Korean names. */
const picks = {
  globalPick: '글로벌 픽',
  asiaPick: '아시아 픽',
  koreanPick: '한국 픽',
}

const pickOf: Readonly<Record<Network, keyof typeof picks>> = {
  admob: 'globalPick',
  'internal-shortform': 'globalPick',
  pangle: 'asiaPick',
  tapjoy: 'globalPick',
  pincrux: 'koreanPick',
}

/** A build is made for both systems, so it must know a network's ids for both. */
function isConfigured(network: Network): boolean {
  const ids = {
    admob: [Environment.admobIosRewardedVideoId, Environment.admobAndroidRewardedVideoId],
    'internal-shortform': [],
    pangle: [Environment.pangleIosAppId, Environment.pangleAndroidAppId],
    tapjoy: [Environment.tapjoyIosSdkKey, Environment.tapjoyAndroidSdkKey],
    pincrux: [Environment.pincruxIosAppKey, Environment.pincruxAndroidAppKey],
  }
  return ids[network].every(Boolean)
}

/** What a network is asked for, by the name that the network and the reports know; our own films need none. */
export const adUnitOf = (network: Network): string | null =>
  ({
    admob: Environment.admobAndroidRewardedVideoId,
    'internal-shortform': null,
    pangle: Environment.pangleAndroidRewardedVideoId,
    tapjoy: 'mission',
    pincrux: 'offerwall',
  })[network]

/** A network that can pay here, as the station lists it. */
export interface Offer<Of extends Network = Network> {
  readonly network: Of
  readonly pick: keyof typeof picks
  /** Among those of its region. */
  readonly rank: number
}

function offersOf<Of extends Network>(networks: readonly Of[]): readonly Offer<Of>[] {
  const available = networks.filter(
    (network) => isConfigured(network) && (network === 'internal-shortform' || isInstalled(network)),
  )
  return available.map((network, index) => {
    const pick = pickOf[network]
    return { network, pick, rank: available.slice(0, index + 1).filter((other) => pickOf[other] === pick).length }
  })
}

export const adOffers = () => offersOf(adNetworks)
export const missionOffers = () => offersOf(missionNetworks)

/** The place in the station by which the reports tell adverts and missions apart: "글로벌 픽 #2". */
export const categoryOf = ({ pick, rank }: Pick<Offer, 'pick' | 'rank'>): string => `${picks[pick]} #${rank}`

const networkOf: Readonly<Record<AdRewardReferenceType, AdNetwork>> = {
  PANGLE_CLAIM: 'pangle',
  ADMOB_CLAIM: 'admob',
  INTERNAL_IMPRESSION: 'internal-shortform',
}

export function categoryOfReward(type: AdRewardReferenceType): string {
  const network = networkOf[type]
  const offer = adOffers().find((one) => one.network === network)
  return categoryOf(offer ?? { pick: pickOf[network], rank: 1 })
}
