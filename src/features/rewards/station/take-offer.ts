/*
 * Turns a chosen offer into a report and a guarded show. The network of the offer picks the
 * function to run and, for adverts, also the names in the report. Neither the report nor the show
 * is awaited, so the caller goes on at once.
 */
import { logAdRequest, logMissionClick, type FreeChargeAdGa4Context } from '#/analytics/ad-analytics'

import { showShortFilm } from '../film/show-short-film'
import { runGuardedShow } from '../watching/guarded-show'
import { showAdmobAdvert, showPangleAdvert } from '../watching/show-advert'
import { showPincruxMissions, showTapjoyMissions } from '../watching/show-missions'
import { adUnitOf, categoryOf, type AdNetwork, type MissionNetwork, type Offer } from './networks'

/** How the reports name whose advert it is, and where it comes from. */
const sources = {
  admob: { adPlatform: 'AdMob', adSource: 'AdMob' },
  'internal-shortform': { adPlatform: 'internal-shortform', adSource: 'internal' },
  pangle: { adPlatform: 'Pangle', adSource: 'Pangle' },
} as const

/**
 * Has the same keys as `sources`, because `watchAdvert` looks up one network in both.
 */
const adverts = {
  admob: showAdmobAdvert,
  'internal-shortform': showShortFilm,
  pangle: showPangleAdvert,
}
const missions = { tapjoy: showTapjoyMissions, pincrux: showPincruxMissions }

/** Every advert pays one cotton candy. */
export const REWARD = 1

export function watchAdvert(offer: Offer<AdNetwork>): void {
  const { network } = offer
  const adCategory = categoryOf(offer)
  const context: FreeChargeAdGa4Context = {
    ...sources[network],
    adUnitName: adUnitOf(network),
    adCategory,
    rewardAmount: REWARD,
  }
  void logAdRequest(network, adCategory, REWARD)
  // The context is built for every network, but `showAdmobAdvert` takes only the signal and
  // ignores it.
  void runGuardedShow(network, (signal) => adverts[network](signal, context))
}

export function openMissions(offer: Offer<MissionNetwork>): void {
  const { network } = offer
  void logMissionClick(network, categoryOf(offer))
  void runGuardedShow(network, missions[network])
}
