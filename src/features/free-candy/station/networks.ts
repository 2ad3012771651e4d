import type { AdRewardReferenceType } from '#/models/ad-reward'
import { isInstalled } from '#/platform/adverts'
import { Environment } from '#/platform/environment'

/** Users know the networks by region, analytics by these Korean names. */
const picks = {
  globalPick: '글로벌 픽',
  asiaPick: '아시아 픽',
  koreanPick: '한국 픽',
}

interface NetworkProfile {
  readonly pick: keyof typeof picks
  /** In logs and error reports. */
  readonly label: string
  /** For both systems, because a build is made for both. Without one of them, the network is not offered. */
  readonly ids: () => readonly (string | null | undefined)[]
  /** What the application requests, under the name that the network and analytics use. */
  readonly adUnit: () => string | null
}

interface AdNetworkProfile extends NetworkProfile {
  /** The server counts and limits the ads under this name. */
  readonly serverName: string
}

/** Their ads grant cotton candy. For a new network, the type checker names every other place in `src/`. */
const adNetworks = {
  admob: {
    pick: 'globalPick',
    label: 'AdMob',
    ids: () => [Environment.admobIosRewardedVideoId, Environment.admobAndroidRewardedVideoId],
    adUnit: () => Environment.admobAndroidRewardedVideoId,
    serverName: 'admob',
  },
  // Our own videos.
  'internal-shortform': {
    pick: 'globalPick',
    label: 'internal',
    ids: () => [],
    adUnit: () => null,
    serverName: 'internal',
  },
  pangle: {
    pick: 'asiaPick',
    label: 'Pangle',
    ids: () => [Environment.pangleIosAppId, Environment.pangleAndroidAppId],
    adUnit: () => Environment.pangleAndroidRewardedVideoId,
    serverName: 'pangle',
  },
} satisfies Readonly<Record<string, AdNetworkProfile>>

/** Their missions grant bonus star candy, without a limit. */
const missionNetworks = {
  tapjoy: {
    pick: 'globalPick',
    label: 'Tapjoy',
    ids: () => [Environment.tapjoyIosSdkKey, Environment.tapjoyAndroidSdkKey],
    adUnit: () => 'mission',
  },
  pincrux: {
    pick: 'koreanPick',
    label: 'Pincrux',
    ids: () => [Environment.pincruxIosAppKey, Environment.pincruxAndroidAppKey],
    adUnit: () => 'offerwall',
  },
} satisfies Readonly<Record<string, NetworkProfile>>

export type AdNetwork = keyof typeof adNetworks
export type MissionNetwork = keyof typeof missionNetworks
export type Network = AdNetwork | MissionNetwork

export const networks: Readonly<Record<Network, NetworkProfile & Partial<AdNetworkProfile>>> = {
  ...adNetworks,
  ...missionNetworks,
}

/** An entry of the station: a network that this device can show. */
export interface Offer<Of extends Network = Network> {
  readonly network: Of
  readonly pick: keyof typeof picks
  /** The position among the networks of the same region, from 1. */
  readonly rank: number
}

function offersOf<Of extends Network>(profiles: Readonly<Record<Of, NetworkProfile>>): readonly Offer<Of>[] {
  const available = (Object.keys(profiles) as Of[]).filter(
    (network) => profiles[network].ids().every(Boolean) && (network === 'internal-shortform' || isInstalled(network)),
  )
  return available.map((network, index) => {
    const { pick } = profiles[network]
    const rank = available.slice(0, index + 1).filter((other) => profiles[other].pick === pick).length
    return { network, pick, rank }
  })
}

export const adOffers = () => offersOf<AdNetwork>(adNetworks)
export const missionOffers = () => offersOf<MissionNetwork>(missionNetworks)

/** The name of the entry in analytics: "글로벌 픽 #2". */
export const categoryOf = ({ pick, rank }: Pick<Offer, 'pick' | 'rank'>): string => `${picks[pick]} #${rank}`

const networkOf: Readonly<Record<AdRewardReferenceType, AdNetwork>> = {
  PANGLE_CLAIM: 'pangle',
  ADMOB_CLAIM: 'admob',
  INTERNAL_IMPRESSION: 'internal-shortform',
}

export function categoryOfReward(type: AdRewardReferenceType): string {
  const network = networkOf[type]
  const offer = adOffers().find((one) => one.network === network)
  return categoryOf(offer ?? { pick: networks[network].pick, rank: 1 })
}
