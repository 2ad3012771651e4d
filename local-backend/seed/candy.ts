/*
 * Builds the candy history of the seeded users: grants, the votes that spend them, and the
 * purchases behind them. The ledger is put together in memory when the module loads, and purchases
 * and most vote picks are derived from it, so that the three agree on users, amounts, times and
 * operation ids. seedCandy then writes them in order of dependency, operations first. A second
 * history, too long to list, is generated in SQL for one user.
 */
import { randomUUID } from 'node:crypto'

import type { Database } from '../server/database'
import { insertRows } from './rows'
import { inDays, inKorea } from './times'
import { users } from './users'
import { votes } from './votes'

type Currency = 'STAR_CANDY' | 'BONUS_STAR_CANDY' | 'COTTON_CANDY'

/**
 * Event type and origin that spent() gives to a grant of each currency. STAR_CANDY is the one that
 * counts as bought, which is what makes spent() give it a purchase id.
 */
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
  /**
   * Positive for a grant, negative for candy spent; a balance is the sum.
   */
  readonly delta: number
  /**
   * Null for STAR_CANDY. A vote made by spent() repeats the id of the grant that it uses up.
   */
  readonly grant_id: string | null
  readonly purchase_id: string | null
  /**
   * Links the entry to its row in candy_operations, and to the purchase or vote pick derived from
   * it. A grant and the vote that spends it have different operations.
   */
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

/** One grant every third day, and a vote in the weekly chart that spends it an hour later. */
const spent = (user: string, currency: Currency, amounts: readonly number[]): Entry[] =>
  amounts.flatMap((amount, at) => {
    // The last grant of a series lies six days back, whatever its length. With twelve packs, the
    // first is at -3 * 13 = -39 days and the twelfth at -3 * 2 = -6.
    const days = -3 * (amounts.length + 1 - at)
    const [event_type, origin] = origins[currency]
    // Starting at 10 keeps the number at two digits. The end of the user id keeps apart the orders
    // of users who buy the same packs.
    const purchase_id = event_type === 'PURCHASE' ? `GPA.3300-${user.slice(-2)}${10 + at}` : null
    const grant = { ...entry(user, currency, amount, inDays(days)), event_type, origin, purchase_id }
    // Spread over the grant below, so it replaces the type, amount and operation but keeps
    // grant_id. Clearing purchase_id matters: purchases are found by it, and the vote would
    // otherwise count as a second one.
    const vote = { event_type: 'VOTE', origin: 'VOTE', delta: -amount, purchase_id: null, operation_id: randomUUID() }
    return [grant, { ...grant, ...vote, created_at: inDays(days + 1 / 24) }]
  })

/** The latest 14th of a month: bonus candy granted then expires a month before bonus candy granted today. */
function lastFourteenth(): string {
  // Nine in the morning in Korea is midnight UTC of the same date, so the day cut from the string
  // is the Korean one.
  const today = Number(inKorea(0, 9).slice(8, 10))
  const fourteenth = new Date(inKorea(14 - today, 12))
  // Until the 14th, that day of this month is not safely past. On the 10th the line above gives a
  // date four days ahead, and this moves it back a month; on the 20th it is six days ago and
  // stays.
  if (today < 15) fourteenth.setUTCMonth(fourteenth.getUTCMonth() - 1)
  return fourteenth.toISOString()
}

/**
 * Each amount must have a product: 500 becomes STAR500, and seedCandy joins on that id, so an
 * amount without a product would lose its purchase.
 */
const packs = [100, 500, 1_000, 100, 3_000, 500, 500, 7_000, 100, 500, 1_000, 100]
const bonuses = [25, 100, 450, 25, 25, 1_400, 25, 100, 25, 100, 450]
const adverts = [1, 1, 1, 3, 1, 1, 2, 1, 1, 2, 1]
const now = inDays(0)

/**
 * What spent() adds cancels out, so the single entries make the balances. For the rich user they
 * sum to 128,450 star, 1,260 + 2,000 = 3,260 bonus and 10 + 20 + 15 = 45 cotton candy. The sort
 * puts the oldest first.
 */
const ledger = [
  ...spent(users.rich.id, 'STAR_CANDY', packs),
  ...spent(users.rich.id, 'BONUS_STAR_CANDY', bonuses),
  ...spent(users.rich.id, 'COTTON_CANDY', adverts),
  entry(users.rich.id, 'STAR_CANDY', 128_450, now),
  entry(users.rich.id, 'BONUS_STAR_CANDY', 1_260, lastFourteenth()),
  entry(users.rich.id, 'BONUS_STAR_CANDY', 2_000, now),
  ...[10, 20, 15].map((amount) => entry(users.rich.id, 'COTTON_CANDY', amount, now)),
  ...spent(users.rich2.id, 'STAR_CANDY', packs),
  entry(users.rich2.id, 'STAR_CANDY', 9_999_999, now),
  entry(users.rich2.id, 'BONUS_STAR_CANDY', 500, now),
  entry(users.rich2.id, 'COTTON_CANDY', 7, now),
  ...spent(users.poor.id, 'STAR_CANDY', [100]),
  entry(users.poor.id, 'STAR_CANDY', 3, now),
  entry(users.withdrawn.id, 'STAR_CANDY', 250, inDays(-30)),
  entry(users.admin.id, 'STAR_CANDY', 1_000, now),
  entry(users.haneul.id, 'STAR_CANDY', 100, now),
  entry(users.haneul.id, 'BONUS_STAR_CANDY', 10, now),
].sort((one, other) => one.created_at.localeCompare(other.created_at))

const purchases = ledger
  .filter(({ purchase_id }) => purchase_id)
  .map(({ user_id, delta, purchase_id, operation_id, created_at }) => ({
    order_id: purchase_id,
    user_id,
    product_id: `STAR${delta}`,
    platform: user_id === users.rich2.id ? 'ios' : 'android',
    operation_id,
    created_at,
  }))

// The newest first.
const charts = votes.filter(({ category }) => category === 'weekly')

/**
 * An item id is the vote id times 100 plus a place, so item 501 belongs to vote 5. The computed
 * key has to come last, where it overrides the zero of the currency that paid.
 */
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
      // With the newest chart first, the first one that had started by then is the latest. A
      // weekly chart must reach back to the oldest vote, almost 39 days; otherwise this is
      // undefined and loading the module fails.
      const chart = charts.find(({ start }) => start <= created_at)!
      return { ...pick(user_id, chart.id * 100 + 1 + (at % 3), created_at, -delta, currency), operation_id }
    }),
  // A vote of a partner, and a vote for a group.
  pick(users.rich.id, 501, inDays(-0.5), 30, 'STAR_CANDY'),
  pick(users.rich.id, 110, inDays(-0.4), 5, 'COTTON_CANDY'),
]

/** 2,500 grants for ads, each spent on a vote a minute later: 5,000 ledger entries, to test long histories. */
const longHistory = `
  with days as materialized (
    select number, now() - number * interval '14 hours' as at, gen_random_uuid() as grant_id,
      gen_random_uuid() as grant_operation, gen_random_uuid() as vote_operation
    from generate_series(2500, 1, -1) number
  ), operations as (
    insert into candy_operations (id, user_id, created_at)
    select grant_operation, $1::uuid, at from days union all select vote_operation, $1, at from days
  ), entries as (
    insert into candy_ledger (user_id, currency, event_type, origin, delta, expires_at, grant_id, operation_id, created_at)
    select $1, 'COTTON_CANDY', event, origin, delta, case when delta > 0 then server.candy_expiry('COTTON_CANDY', at) end,
      grant_id, operation, at + later
    from days, lateral (values
      ('GRANT', 'ADVERT', 1, grant_operation, interval '0'), ('VOTE', 'VOTE', -1, vote_operation, interval '1 minute')
    ) step(event, origin, delta, operation, later)
    order by at + later
  )
  insert into vote_pick (user_id, operation_id, created_at, updated_at, vote_id, vote_item_id, amount, cotton_candy_usage)
  select $1, vote_operation, at, at, 101 + number % 20, (101 + number % 20) * 100 + 1 + number % 10, 1, 1
  from days order by at`

export async function seedCandy(database: Database): Promise<void> {
  const operations = ledger.map(({ operation_id, user_id, created_at }) => ({ id: operation_id, user_id, created_at }))
  await insertRows(database, 'candy_operations', operations)
  const columns = Object.keys(ledger[0]!).join()
  // Grants get their expiry from the database's own function; spent candy gets null. The column
  // names come from the first entry, which works because all entries share the keys of entry().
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
  // The materialized `days` draws the random ids once, so operations, ledger and picks see the
  // same ones. The oldest of the 2,500 steps lies 35,000 hours back, about four years, and votes
  // for item 10101 of vote 101.
  await database.rows(longHistory, [users.longtime.id])
  // The whole hourly quota of ads.
  await database.rows(
    `select server.settle_ad_reward((server.create_ad_reward($1, 'ADMOB_CLAIM')).id, 'GRANTED')
    from generate_series(1, 10)`,
    [users.longtime.id],
  )
}
