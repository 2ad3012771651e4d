import { randomUUID } from 'node:crypto'

import type { Database } from '../server/database'
import { people } from './people'
import { insertRows } from './rows'
import { inDays, inKorea } from './times'
import { votes } from './votes'

type Currency = 'STAR_CANDY' | 'BONUS_STAR_CANDY' | 'COTTON_CANDY'

const origins = {
  STAR_CANDY: ['PURCHASE', 'STORE'],
  BONUS_STAR_CANDY: ['GRANT', 'STORE_BONUS'],
  COTTON_CANDY: ['GRANT', 'ADVERT'],
} as const

const usageColumns = {
  STAR_CANDY: 'star_candy_usage',
  BONUS_STAR_CANDY: 'star_candy_bonus_usage',
  COTTON_CANDY: 'cotton_candy_usage',
} as const

interface Entry {
  readonly user_id: string
  readonly currency: Currency
  readonly event_type: string
  readonly origin: string
  readonly delta: number
  readonly grant_id: string | null
  readonly purchase_id: string | null
  readonly operation_id: string
  readonly created_at: string
}

const entry = (user_id: string, currency: Currency, delta: number, created_at: string): Entry => ({
  user_id,
  currency,
  event_type: 'GRANT',
  origin: 'EVENT',
  delta,
  grant_id: currency === 'STAR_CANDY' ? null : randomUUID(),
  purchase_id: null,
  operation_id: randomUUID(),
  created_at,
})

/** What came in every third day and was given to an artist in the weekly chart an hour later. */
const spent = (user: string, currency: Currency, amounts: readonly number[]): Entry[] =>
  amounts.flatMap((amount, at) => {
    const days = -3 * (amounts.length + 1 - at)
    const [event_type, origin] = origins[currency]
    const purchase_id = event_type === 'PURCHASE' ? `GPA.3300-${user.slice(-2)}${10 + at}` : null
    const income = { ...entry(user, currency, amount, inDays(days)), event_type, origin, purchase_id }
    const vote = { event_type: 'VOTE', origin: 'VOTE', delta: -amount, purchase_id: null, operation_id: randomUUID() }
    return [income, { ...income, ...vote, created_at: inDays(days + 1 / 24) }]
  })

/** The last moment that candy could come in and still go a month earlier than candy of today. */
function lastFourteenth(): string {
  const today = Number(inKorea(0, 9).slice(8, 10))
  const fourteenth = new Date(inKorea(14 - today, 12))
  if (today < 15) fourteenth.setUTCMonth(fourteenth.getUTCMonth() - 1)
  return fourteenth.toISOString()
}

const packs = [100, 500, 1_000, 100, 3_000, 500, 500, 7_000, 100, 500, 1_000, 100]
const bonuses = [25, 100, 450, 25, 25, 1_400, 25, 100, 25, 100, 450]
const adverts = [1, 1, 1, 3, 1, 1, 2, 1, 1, 2, 1]
const now = inDays(0)

const ledger = [
  ...spent(people.rich.id, 'STAR_CANDY', packs),
  ...spent(people.rich.id, 'BONUS_STAR_CANDY', bonuses),
  ...spent(people.rich.id, 'COTTON_CANDY', adverts),
  entry(people.rich.id, 'STAR_CANDY', 128_450, now),
  entry(people.rich.id, 'BONUS_STAR_CANDY', 1_260, lastFourteenth()),
  entry(people.rich.id, 'BONUS_STAR_CANDY', 2_000, now),
  ...[10, 20, 15].map((amount) => entry(people.rich.id, 'COTTON_CANDY', amount, now)),
  ...spent(people.rich2.id, 'STAR_CANDY', packs),
  entry(people.rich2.id, 'STAR_CANDY', 9_999_999, now),
  entry(people.rich2.id, 'BONUS_STAR_CANDY', 500, now),
  entry(people.rich2.id, 'COTTON_CANDY', 7, now),
  ...spent(people.poor.id, 'STAR_CANDY', [100]),
  entry(people.poor.id, 'STAR_CANDY', 3, now),
  entry(people.withdrawn.id, 'STAR_CANDY', 250, inDays(-30)),
  entry(people.admin.id, 'STAR_CANDY', 1_000, now),
  entry(people.haneul.id, 'STAR_CANDY', 100, now),
  entry(people.haneul.id, 'BONUS_STAR_CANDY', 10, now),
].sort((one, other) => one.created_at.localeCompare(other.created_at))

const purchases = ledger
  .filter(({ purchase_id }) => purchase_id)
  .map(({ user_id, delta, purchase_id, operation_id, created_at }) => ({
    order_id: purchase_id,
    user_id,
    product_id: `STAR${delta}`,
    platform: user_id === people.rich2.id ? 'ios' : 'android',
    operation_id,
    created_at,
  }))

// The newest first.
const charts = votes.filter(({ category }) => category === 'weekly')

const pick = (user_id: string, item: number, created_at: string, amount: number, currency: Currency) => ({
  user_id,
  operation_id: null as string | null,
  created_at,
  updated_at: created_at,
  vote_id: Math.trunc(item / 100),
  vote_item_id: item,
  amount,
  star_candy_usage: 0,
  star_candy_bonus_usage: 0,
  cotton_candy_usage: 0,
  [usageColumns[currency]]: amount,
})

const picks = [
  ...ledger
    .filter(({ event_type }) => event_type === 'VOTE')
    .map(({ user_id, currency, delta, operation_id, created_at }, at) => {
      const chart = charts.find(({ start }) => start <= created_at)!
      return { ...pick(user_id, chart.id * 100 + 1 + (at % 3), created_at, -delta, currency), operation_id }
    }),
  // Cast with candy of the partner, and for a group.
  pick(people.rich.id, 501, inDays(-0.5), 30, 'STAR_CANDY'),
  pick(people.rich.id, 110, inDays(-0.4), 5, 'COTTON_CANDY'),
]

/** For years an advert a morning and a vote with its candy: 5,000 entries of the ledger, 2,500 votes. */
const longHistory = `
  with mornings as materialized (
    select number, now() - number * interval '14 hours' as at, gen_random_uuid() as grant_id,
      gen_random_uuid() as came, gen_random_uuid() as went
    from generate_series(2500, 1, -1) number
  ), operations as (
    insert into candy_operations (id, user_id, created_at)
    select came, $1::uuid, at from mornings union all select went, $1, at from mornings
  ), entries as (
    insert into candy_ledger (user_id, currency, event_type, origin, delta, expires_at, grant_id, operation_id, created_at)
    select $1, 'COTTON_CANDY', event, origin, delta, case when delta > 0 then server.candy_expiry('COTTON_CANDY', at) end,
      grant_id, operation, at + later
    from mornings, lateral (values
      ('GRANT', 'ADVERT', 1, came, interval '0'), ('VOTE', 'VOTE', -1, went, interval '1 minute')
    ) step(event, origin, delta, operation, later)
    order by at + later
  )
  insert into vote_pick (user_id, operation_id, created_at, updated_at, vote_id, vote_item_id, amount, cotton_candy_usage)
  select $1, went, at, at, 101 + number % 20, (101 + number % 20) * 100 + 1 + number % 10, 1, 1 from mornings order by at`

export async function seedCandy(database: Database): Promise<void> {
  const operations = ledger.map(({ operation_id, user_id, created_at }) => ({ id: operation_id, user_id, created_at }))
  await insertRows(database, 'candy_operations', operations)
  const columns = Object.keys(ledger[0]!).join()
  await database.rows(
    `insert into candy_ledger (${columns}, expires_at)
    select ${columns}, case when delta > 0 then server.candy_expiry(currency, created_at) end
    from json_populate_recordset(null::candy_ledger, $1)`,
    [JSON.stringify(ledger)],
  )
  await insertRows(database, 'vote_pick', picks)
  await database.rows(
    `insert into purchases select order_id, user_id, product_id, platform, price, operation_id, created_at
    from json_populate_recordset(null::purchases, $1) bought join products on id = product_id`,
    [JSON.stringify(purchases)],
  )
  await database.rows(longHistory, [people.longtime.id])
  // As many adverts as anybody may watch in an hour.
  await database.rows(
    `select server.settle_ad_reward((server.create_ad_reward($1, 'ADMOB_CLAIM')).id, 'GRANTED')
    from generate_series(1, 10)`,
    [people.longtime.id],
  )
}
