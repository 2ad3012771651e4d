import { afterEach, expect, test, vi } from 'vitest'

import { loadEnvironment } from '#/platform/environment'

import configuration from '../../../../config/local.json'
import { adOffers, categoryOf, categoryOfReward, missionOffers } from './networks'

afterEach(() => vi.unstubAllGlobals())

/** The phone application, with these of its native plug-ins. */
const onPhone = (...plugins: string[]) =>
  vi.stubGlobal('Capacitor', { getPlatform: () => 'android', PluginHeaders: plugins.map((name) => ({ name })) })

const configure = (ads: object) => loadEnvironment(JSON.stringify({ ...configuration, ads }))

test('the networks that are there are numbered within their regions', () => {
  configure(configuration.ads)
  expect(adOffers().map(categoryOf)).toEqual(['글로벌 픽 #1', '글로벌 픽 #2', '아시아 픽 #1'])
  expect(missionOffers().map(categoryOf)).toEqual(['글로벌 픽 #1', '한국 픽 #1'])

  configure({ ...configuration.ads, admob: { android_rewarded_video_id: 'for one system alone' } })
  expect(adOffers().map(({ network }) => network)).toEqual(['internal-shortform', 'pangle'])
  expect(categoryOfReward('INTERNAL_IMPRESSION')).toBe('글로벌 픽 #1')
})

test('a phone shows only what it has plug-ins for', () => {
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
