/*
 * Checks which networks are offered and how they are ranked, by loading altered configurations and
 * simulating installed plug-ins.
 */
import { afterEach, expect, test, vi } from 'vitest'

import { loadEnvironment } from '#/platform/environment'

import configuration from '../../../../config/local.json'
import { adOffers, categoryOf, categoryOfReward, missionOffers } from './networks'

// Without this, the simulated phone would remain for the tests that follow.
afterEach(() => vi.unstubAllGlobals())

/** Simulates a phone that has only these native plug-ins. */
const onPhone = (...plugins: string[]) =>
  vi.stubGlobal('Capacitor', { getPlatform: () => 'android', PluginHeaders: plugins.map((name) => ({ name })) })

/**
 * Replaces the whole "ads" section. Nothing restores it afterwards, so each test configures first.
 */
const configure = (ads: object) => loadEnvironment(JSON.stringify({ ...configuration, ads }))

// Ranks count only offered networks. With just its Android id, AdMob drops out and the internal
// videos move from #2 to #1.
test('numbers the available networks within their regions', () => {
  configure(configuration.ads)
  expect(adOffers().map(categoryOf)).toEqual(['글로벌 픽 #1', '글로벌 픽 #2', '아시아 픽 #1'])
  expect(missionOffers().map(categoryOf)).toEqual(['글로벌 픽 #1', '한국 픽 #1'])

  configure({ ...configuration.ads, admob: { android_rewarded_video_id: 'only for Android' } })
  expect(adOffers().map(({ network }) => network)).toEqual(['internal-shortform', 'pangle'])
  expect(categoryOfReward('INTERNAL_IMPRESSION')).toBe('글로벌 픽 #1')
})

// The internal videos need no plug-in, so they remain in both cases.
test('a phone only offers networks whose plug-ins are installed', () => {
  configure(configuration.ads)
  onPhone('AdMob', 'Adverts', 'Pincrux')
  expect([...adOffers(), ...missionOffers()].map(({ network }) => network)).toEqual([
    'admob',
    'internal-shortform',
    'pincrux',
  ])
  onPhone('AdMob')
  expect(adOffers().map(({ network }) => network)).toEqual(['internal-shortform'])
})
