import { logAdRequest, logMissionClick, type FreeChargeAdGa4Context } from '#/analytics/ad-analytics'

import { showShortformAd } from '../shortform/show-shortform-ad'
import { runGuardedShow } from '../watching/guarded-show'
import { showAdmobAd, showPangleAd } from '../watching/show-ad'
import { showPincruxMissions, showTapjoyMissions } from '../watching/show-missions'
import { categoryOf, networks, type AdNetwork, type MissionNetwork, type Offer } from './networks'

/** How the reports name whose advert it is, and where it comes from. */
const sources = {
  admob: { adPlatform: 'AdMob', adSource: 'AdMob' },
  'internal-shortform': { adPlatform: 'internal-shortform', adSource: 'internal' },
  pangle: { adPlatform: 'Pangle', adSource: 'Pangle' },
} as const

const adverts = {
  admob: showAdmobAd,
  'internal-shortform': showShortformAd,
  pangle: showPangleAd,
}
const missions = { tapjoy: showTapjoyMissions, pincrux: showPincruxMissions }

/** Every advert pays one cotton candy. */
export const CANDY_PER_AD = 1

export function watchAd(offer: Offer<AdNetwork>): void {
  const { network } = offer
  const adCategory = categoryOf(offer)
  const context: FreeChargeAdGa4Context = {
    ...sources[network],
    adUnitName: networks[network].adUnit(),
    adCategory,
    rewardAmount: CANDY_PER_AD,
  }
  void logAdRequest(network, adCategory, CANDY_PER_AD)
  void runGuardedShow(network, (signal) => adverts[network](signal, context))
}

export function openMissions(offer: Offer<MissionNetwork>): void {
  const { network } = offer
  void logMissionClick(network, categoryOf(offer))
  void runGuardedShow(network, missions[network])
}
