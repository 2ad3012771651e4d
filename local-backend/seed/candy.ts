import { randomUUID } from 'node:crypto'

import type { Database } from '../server/database'
import { people } from './people'
import { insertRows } from './rows'
import { inDays, inKorea } from './times'
import { votes } from './votes'

type Currency = 'STAR_CANDY' | 'BONUS_STAR_CANDY' | 'COTTON_CANDY'

interface Kept {
  readonly amount: number
  readonly expires?: string
}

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

/** What came in and was all given to an artist in the weekly chart the day after; then what is still there. */
function history(user: string, currency: Currency, spent: readonly number[], kept: readonly Kept[]) {
  const [event_type, origin] = origins[currency]
  const came = [...spent.map((amount) => ({ amount, expires: undefined })), ...kept]
  return came.flatMap(({ amount, expires }, at) => {
    const days = -3 * (came.length - at)
    const income = {
      user_id: user,
      currency,
      event_type: event_type as string,
      origin: origin as string,
      delta: amount,
      expires_at: currency === 'STAR_CANDY' ? null : (expires ?? inDays(days + 30)),
      grant_id: currency === 'STAR_CANDY' ? null : randomUUID(),
      purchase_id: event_type === 'PURCHASE' ? `GPA.3300-${1000 + at}` : null,
      operation_id: randomUUID(),
      created_at: inDays(days),
    }
    const vote = {
      ...income,
      event_type: 'VOTE',
      origin: 'VOTE',
      delta: -amount,
      expires_at: null,
      purchase_id: null,
      operation_id: randomUUID(),
      created_at: inDays(days + 1),
    }
    return at < spent.length ? [income, vote] : [income]
  })
}

/** Bonus star candy expires in the middle of a month. */
function monthsAhead(months: number): string {
  const today = new Date(inKorea(0, 9))
  return new Date(Date.UTC(today.getUTCFullYear(), today.getUTCMonth() + months, 15, -9)).toISOString()
}

const packs = [100, 500, 1_000, 100, 3_000, 200, 500, 10_000, 100, 600, 1_000, 300]
const bonuses = [10, 75, 200, 10, 750, 20, 75, 3_000, 10, 90, 200]
const adverts = [1, 2, 1, 3, 1, 1, 2, 5, 1, 2, 1]

const ledger = [
  ...history(people.rich.id, 'STAR_CANDY', packs, [{ amount: 128_450 }]),
  ...history(people.rich.id, 'BONUS_STAR_CANDY', bonuses, [
    { amount: 260, expires: monthsAhead(1) },
    { amount: 1_000, expires: monthsAhead(2) },
    { amount: 2_000, expires: monthsAhead(3) },
  ]),
  ...history(people.rich.id, 'COTTON_CANDY', adverts, [
    { amount: 10, expires: inDays(2) },
    { amount: 20, expires: inDays(4) },
    { amount: 15, expires: inDays(6) },
  ]),
  ...history(people.rich2.id, 'STAR_CANDY', packs, [{ amount: 9_999_999 }]),
  ...history(people.rich2.id, 'BONUS_STAR_CANDY', bonuses, [{ amount: 500, expires: monthsAhead(2) }]),
  ...history(people.rich2.id, 'COTTON_CANDY', adverts, [{ amount: 7, expires: inDays(5) }]),
  ...history(people.poor.id, 'STAR_CANDY', [100], [{ amount: 3 }]),
  ...history(people.withdrawn.id, 'STAR_CANDY', [], [{ amount: 250 }]),
  ...history(people.admin.id, 'STAR_CANDY', [], [{ amount: 1_000 }]),
].sort((one, other) => one.created_at.localeCompare(other.created_at))

const charts = votes.filter(({ category }) => category === 'weekly')

const picks = ledger
  .filter(({ event_type }) => event_type === 'VOTE')
  .map(({ user_id, currency, delta, operation_id, created_at }, at) => {
    const chart = charts.find(({ start, stop }) => start <= created_at && created_at < stop)!
    return {
      user_id,
      operation_id,
      created_at,
      updated_at: created_at,
      vote_id: chart.id,
      vote_item_id: chart.id * 100 + 1 + (at % 3),
      amount: -delta,
      star_candy_usage: 0,
      star_candy_bonus_usage: 0,
      cotton_candy_usage: 0,
      [usageColumns[currency]]: -delta,
    }
  })

export async function seedCandy(database: Database): Promise<void> {
  const operations = ledger.map(({ operation_id, user_id, created_at }) => ({ id: operation_id, user_id, created_at }))
  await insertRows(database, 'candy_operations', operations)
  await insertRows(database, 'candy_ledger', ledger)
  await insertRows(database, 'vote_pick', picks)
}
