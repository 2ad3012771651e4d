/*
 * Checks how `slidesOf` merges the slides of campaigns with ordinary banners, on a phone with a
 * store and on one without.
 */
import { expect, it } from 'vitest'

import { fakePhone } from '#/platform/testing'

import { slidesOf } from './slides'

it('shows the banners of campaigns first, without duplicates, and hides ordinary banners that a campaign owns', () => {
  const picture = { title: { ko: '제목' }, image: { ko: 'a.svg' }, thumbnail: '', duration: 3000, link: null }
  const slide = (id: number, title = '') => ({ id, title, image: 'b.svg', link: null, duration: 3000 })
  const shown = () =>
    slidesOf(
      [1, 9, 12].map((id) => ({ id, ...picture })),
      {
        ownedBannerIds: [7, 9, 12],
        slides: [slide(7, 'first'), slide(9), slide(7, 'second')],
      },
    ).map(({ id, isCampaign, title }) => [id, isCampaign, title])
  // Of the two slides with id 7 the first wins. The ordinary banners 9 and 12 are owned by
  // campaigns, so only 1 follows.
  expect(shown()).toEqual([
    [7, true, 'first'],
    [9, true, ''],
    [1, false, '제목'],
  ])
  // There is no store on iPhones.
  fakePhone('ios', {})
  expect(shown()).toEqual([[1, false, '제목']])
})
