import type { Database } from '../server/database'
import { insertRows } from './rows'
import { texts } from './texts'
import { inDays, inKorea, weekdayInKorea } from './times'

/**
 * Candy, bonus and price in US dollars. The fake app store does not have the largest pack, and the last one is no
 * longer for sale.
 */
const packs = [
  [100, 0, 1.09],
  [500, 25, 5.49],
  [1_000, 100, 10.99],
  [3_000, 450, 31.99],
  [7_000, 1_400, 71.99],
  [10_000, 2_500, 99.99],
  [200, 20, 1.99],
] as const

const products = packs.map(([candy, bonus, price]) => ({
  id: `STAR${candy}`,
  price,
  star_candy: candy,
  star_candy_bonus: bonus || null,
  description: texts(
    `스타캔디 ${candy.toLocaleString('en')}개`,
    `${candy.toLocaleString('en')} star candy`,
    `スターキャンディ ${candy.toLocaleString('en')}個`,
    `${candy.toLocaleString('en')}颗星星糖`,
    `${candy.toLocaleString('en')}顆星星糖`,
  ),
  start_at: inDays(-190),
  end_at: inDays(candy === 200 ? -12 : 365),
}))

/** The running campaign. Its weekdays are today and tomorrow, so it pauses long before it ends. */
export const boost = '00000000-0000-4000-9000-000000000001'

export async function seedStore(database: Database): Promise<void> {
  await insertRows(database, 'products', products)
  await insertRows(database, 'promotion_campaigns', [
    {
      id: boost,
      version_id: '00000000-0000-4000-9000-000000000011',
      code: 'CANDY_BOOST_DAY',
      display_name: texts('캔디 부스트 데이', 'Candy Boost Day', 'キャンディブーストデー', '糖果加倍日'),
      multiplier_tenths: 15,
      repeat_iso_dows: [weekdayInKorea(0), weekdayInKorea(1)].toSorted((one, other) => one - other),
      start_at: inKorea(-1, 0),
      end_at: inKorea(6, 0),
    },
  ])
}
