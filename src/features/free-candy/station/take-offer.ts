/*
 * Turns a tap on an offer into an analytics event and a guarded show. The network's name selects
 * the entry in each table, so a new network needs one in every table for its kind, or the lookups
 * no longer type-check.
 */
import { logAdRequest, logMissionClick, type FreeChargeAdGa4Context } from '#/analytics/ad-analytics'

import { showShortformAd } from '../shortform/show-shortform-ad'
import { runGuardedShow } from '../watching/guarded-show'
import { showAdmobAd, showPangleAd } from '../watching/show-ad'
import { showPincruxMissions, showTapjoyMissions } from '../watching/show-missions'
import { categoryOf, networks, type AdNetwork, type MissionNetwork, type Offer } from './networks'

/** The names of the networks in analytics. */
const sources = {
  admob: { adPlatform: 'AdMob', adSource: 'AdMob' },
  'internal-shortform': { adPlatform: 'internal-shortform', adSource: 'internal' },
  pangle: { adPlatform: 'Pangle', adSource: 'Pangle' },
} as const

const showAd = {
  admob: showAdmobAd,
  'internal-shortform': showShortformAd,
  pangle: showPangleAd,
}
const showMissions = { tapjoy: showTapjoyMissions, pincrux: showPincruxMissions }

/** In cotton candy. */
export const CANDY_PER_AD = 1

/**
 * The category and context are fixed at the tap, so the request event and the show use the same
 * rank.
 */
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
  // The closure adds the context, which runGuardedShow does not pass on. Mission functions need
  // none and are handed over directly.
  void runGuardedShow(network, (signal) => showAd[network](signal, context))
}

export function openMissions(offer: Offer<MissionNetwork>): void {
  const { network } = offer
  void logMissionClick(network, categoryOf(offer))
  void runGuardedShow(network, showMissions[network])
}
