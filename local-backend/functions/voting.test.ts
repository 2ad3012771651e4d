/*
 * Tests voting through the functions of the three portals and checks the effects in wallets,
 * totals and the ledger. Requests go through signed-in clients, while the direct database
 * connection sets up states that a client cannot create, such as an ended vote or expired candy.
 * The tests share one world and depend on their order: the first two expect the starting balances
 * of their users, which later tests spend. Most tests end by comparing the stored balances with
 * the ledger.
 */
import { randomUUID } from 'node:crypto'

import type { SupabaseClient } from '@supabase/supabase-js'
import { expect, it } from 'vitest'

import { users } from '../seed/users'
import { clientOf, invoke, openTestWorld } from '../testing'

const world = await openTestWorld()
const { database } = world
const rich = await clientOf(world, 'rich@fans.test')

/**
 * Each call gets a new request id, so two calls count as two votes unless changes sets the same id
 * for both. The amount is a string, as voting-v2 requires.
 */
const vote = (client: SupabaseClient, amount: string, changes: object = {}) =>
  invoke(client, 'voting-v2', { vote_id: 1, vote_item_id: 105, amount, request_id: randomUUID(), ...changes })

/**
 * The order is cotton, bonus, star, the same in which voting-v2 spends them. The expected arrays
 * below rely on it.
 */
async function walletOf(client: SupabaseClient) {
  const { data } = await client.rpc('get_wallet_summary')
  return [data.cotton, data.bonus, data.star].map(Number)
}

/**
 * Reads the total from the table itself, independent of what a response claims. A total that is
 * still null counts as 0.
 */
const totalOf = async (item: number) => {
  const [row] = await database.rows<{ total: string }>('select vote_total as total from vote_item where id = $1', [
    item,
  ])
  return Number(row!.total)
}

/** Compares the balances of all profiles, and the candy that each vote has cost, with the ledger. */
async function expectConsistentLedger() {
  // A mismatch comes back as a row, so an empty result is a pass. The sum over no entries is null,
  // and a comparison with null would hide the profile, hence coalesce to 0. Spending is recorded
  // as a negative delta, so the second part negates the sum before comparing it with the usage of
  // the vote.
  const mismatches = await database.rows(`
    select id, star_candy, star_candy_bonus from user_profiles where (star_candy, star_candy_bonus) <> (
      select coalesce(sum(delta) filter (where currency = 'STAR_CANDY'), 0),
        coalesce(sum(delta) filter (where currency = 'BONUS_STAR_CANDY'), 0)
      from candy_ledger where user_id = user_profiles.id)
    union all
    select user_id, amount, null from vote_pick
    where star_candy_usage + star_candy_bonus_usage + cotton_candy_usage
      <> -(select sum(delta) from candy_ledger where operation_id = vote_pick.operation_id)`)
  expect(mismatches).toEqual([])
}

it('spends cotton, then bonus, then star candy, and first what expires first', async () => {
  const before = await totalOf(105)
  expect(await walletOf(rich)).toEqual([45, 3_260, 128_450])

  const first = await vote(rich, '12')
  expect(first).toMatchObject({
    status: 200,
    body: {
      replayed: false,
      addedVoteTotal: 12,
      updatedVoteTotal: before + 12,
      usage: { cotton_candy_usage: '12', star_candy_bonus_usage: '0', star_candy_usage: '0' },
      wallet: { contract_version: 'wallet.v1', cotton: '33', cotton_expiring_amount: '33', bonus: '3260' },
    },
  })
  // toMatchObject ignores additional fields, so the full set of keys is compared separately.
  const keys = 'addedVoteTotal operation_id replayed updatedAt updatedVoteTotal usage votePickId wallet'
  expect(Object.keys(first.body).toSorted().join(' ')).toBe(keys)

  // Takes the last 33 cotton candy and 100 bonus star candy, which leaves 3_260 - 100 = 3_160
  // bonus.
  await vote(rich, '133')
  const { body: months } = await invoke(rich, 'expiring-bonus', {})
  // The 100 came out of the month that expires first: 1_160 + 2_000 = 3_160, with the later month
  // untouched.
  expect(months.map((month: { expiring_amount: number }) => month.expiring_amount)).toEqual([1_160, 2_000])

  // Uses up the 3_160 bonus and takes the other 707 from star candy: 128_450 - 707 = 127_743.
  const last = await vote(rich, '3867')
  const usage = { cotton_candy_usage: '0', star_candy_bonus_usage: '3160', star_candy_usage: '707' }
  expect(last.body.usage).toEqual(usage)
  expect(await walletOf(rich)).toEqual([0, 0, 127_743])
  await expectConsistentLedger()
})

it('spends bonus, then star candy in the pic portal, but no cotton candy', async () => {
  const client = await clientOf(world, 'rich2@fans.test')
  const before = await totalOf(301)
  expect(await walletOf(client)).toEqual([7, 500, 9_999_999])
  // 520 is 20 more than the bonus, so the vote crosses from one currency to the next: 9_999_999 -
  // 20 = 9_999_979. The 7 cotton candy must remain.
  const body = { vote_id: 3, vote_item_id: 301, amount: 520, user_id: users.rich2.id }
  const result = { addedVoteTotal: 520, updatedVoteTotal: before + 520 }
  expect(await invoke(client, 'pic-voting-v2', body)).toMatchObject({ status: 200, body: result })
  expect(await walletOf(client)).toEqual([7, 0, 9_999_979])
  // The portal reads totals from pic_vote_item, which must already show the new votes.
  const { data } = await client.from('pic_vote_item').select('vote_total').eq('id', 301).single()
  expect(data?.vote_total).toBe(before + 520)
})

it('charges a request id once, even if the request is repeated concurrently or after the vote has ended', async () => {
  const client = await clientOf(world, 'rich2@fans.test')
  const before = await totalOf(105)
  // One id for all ten requests, in place of the new one that vote would create for each.
  const request = { request_id: randomUUID() }
  const responses = await Promise.all(Array.from({ length: 10 }, () => vote(client, '700', request)))

  expect(responses.map(({ status }) => status)).toEqual(Array.from({ length: 10 }, () => 200))
  expect(responses.filter(({ body }) => !body.replayed)).toHaveLength(1)
  // Replays must return the stored result, including the balance after the first charge. A single
  // distinct combination proves that the ten agree.
  expect(new Set(responses.map(({ body }) => `${body.operation_id} ${body.votePickId} ${body.wallet.star}`)).size).toBe(
    1,
  )
  expect(await totalOf(105)).toBe(before + 700)
  // The same id with another amount is a different request, and must be refused instead of
  // answered with the old result.
  expect(await vote(client, '701', request)).toMatchObject({ status: 409, body: { reason: 'request_id_taken' } })
  // An app retries a vote after the server has changed which currencies pay first.
  const older = `request || '{"currencies": ["STAR_CANDY"]}'`
  // Overwrites the currencies in the stored request, so that they differ from the list that
  // voting-v2 sends. The retry must still count as the same request.
  await database.rows(`update candy_operations set request = ${older} where request_id = $1`, [request.request_id])
  expect(await vote(client, '700', request)).toMatchObject({ status: 200, body: { replayed: true } })
  // A request is repeated after the vote has ended.
  const last = { vote_id: 7, vote_item_id: 701, request_id: randomUUID() }
  // The first request has to arrive while the vote is open. The next line ends the vote, and only
  // then is it repeated.
  await vote(client, '3', last)
  await database.rows("update vote set stop_at = now() - interval '1 hour' where id = 7")
  expect(await vote(client, '3', last)).toMatchObject({ status: 200, body: { replayed: true, addedVoteTotal: 3 } })
  // Request ids are unique for each user only.
  expect(await vote(rich, '1', request)).toMatchObject({ status: 200, body: { replayed: false } })
  await expectConsistentLedger()
})

it('counts concurrent votes of fifty users, none of whom can spend more than the balance', async () => {
  const crowd = Array.from({ length: 50 }, (_, at) => `crowd${at}@fans.test`)
  // Creating the accounts must also create their profiles, since the next statement selects them
  // from user_profiles.
  await database.rows(
    "insert into auth.users (email, encrypted_password) select unnest($1::text[]), auth.password_hash('fan')",
    [crowd],
  )
  // Grants 100 star candy to each user by ledger entries alone. Each entry needs an operation, so
  // the operations are inserted first and their ids reused.
  await database.rows(
    `with operations as (insert into candy_operations (user_id)
      select id from user_profiles where email like 'crowd%' returning id, user_id)
    insert into candy_ledger (user_id, currency, event_type, origin, delta, operation_id)
    select user_id, 'STAR_CANDY', 'GRANT', 'TEST', 100, id from operations`,
  )
  const clients = await Promise.all(crowd.map((email) => clientOf(world, email)))
  // Each tries to spend 120 of 100 candy in three concurrent votes. The total of the candidate is still null.
  const responses = await Promise.all(
    clients.flatMap((client) => [1, 2, 3].map(() => vote(client, '40', { vote_item_id: 111 }))),
  )

  // With 100 candy a user can pay for two votes of 40 but not for a third, so 50 users get 100
  // votes through and 50 rejected. The total is 100 * 40 = 4_000.
  expect(responses.filter(({ status }) => status === 200)).toHaveLength(100)
  const rejected = responses.filter(({ status }) => status !== 200)
  for (const { status, body } of rejected) expect([status, body.reason]).toEqual([409, 'WALLET_INSUFFICIENT_BALANCE'])
  expect(await totalOf(111)).toBe(4_000)
  await expectConsistentLedger()
})

it('does not spend expired candy, and removes it from the balance', async () => {
  const client = await clientOf(world, 'new@fans.test')
  // Three grants of 50: cotton candy that expired yesterday, cotton candy that lasts until
  // tomorrow, and bonus star candy that expired yesterday. That leaves 50 to spend, so a vote of
  // 51 is the smallest that must fail.
  await database.rows(
    `with operation as (insert into candy_operations (user_id) values ($1) returning id)
    insert into candy_ledger (user_id, currency, event_type, origin, delta, grant_id, expires_at, operation_id)
    select $1, currency, 'GRANT', 'TEST', 50, gen_random_uuid(), now() + days * interval '1 day', id
    from operation, (values ('COTTON_CANDY', -1), ('COTTON_CANDY', 1), ('BONUS_STAR_CANDY', -1)) given(currency, days)`,
    [users.new.id],
  )
  expect(await vote(client, '51')).toMatchObject({ status: 409, body: { reason: 'WALLET_INSUFFICIENT_BALANCE' } })
  expect(await walletOf(client)).toEqual([50, 0, 0])
  await expectConsistentLedger()
})

it('accepts bonus candy for five votes a day in a vote of a partner, also from concurrent requests', async () => {
  const client = await clientOf(world, 'haneul@fans.test')
  const before = await totalOf(501)
  // Takes the split as separate arguments, because in this portal the client decides it. A bonus
  // star candy pays for one vote, and 30 star candy pay for one.
  const cast = (amount: number, star_candy_usage: number, star_candy_bonus_usage: number, changes: object = {}) => {
    const candidate = { vote_id: 5, vote_item_id: 501, user_id: users.haneul.id }
    return invoke(client, 'orza-voting-v2', {
      ...candidate,
      amount,
      star_candy_usage,
      star_candy_bonus_usage,
      ...changes,
    })
  }
  const usedToday = async () =>
    (await invoke(client, `orza-voting-usage?user_id=${users.haneul.id}&vote_id=5`, {})).body.dailyVoteCount

  // 8 votes are 5 for bonus and 90 / 30 = 3 for star candy. Either request alone uses up the daily
  // limit of five, so the other must fail, whichever comes first.
  const responses = await Promise.all([cast(8, 90, 5), cast(8, 90, 5)])
  // Sorting by status puts the accepted vote first, as the winner of the race is not known.
  expect(responses.toSorted((a, b) => a.status! - b.status!)).toMatchObject([
    { status: 200, body: { existingVoteTotal: before, addedVoteTotal: 8, updatedVoteTotal: before + 8 } },
    { status: 429, body: { reason: 'daily_limit' } },
  ])
  // The daily count is 5, not 8, because votes paid with star candy do not count. The wallet
  // follows as cotton, bonus, star, charged for one vote.
  expect([await usedToday(), ...(await walletOf(client))]).toEqual([5, 0, 5, 10])
  // Moves the votes to the day before instead of waiting, after which the limit is free again.
  await database.rows("update vote_pick set created_at = created_at - interval '1 day' where vote_id = 5")
  expect(await usedToday()).toBe(0)
  expect(await cast(5, 0, 5)).toMatchObject({ status: 200 })

  // Two votes cost 60 star candy, not 30. Just 10 are left by now, so the price has to be checked
  // before the balance for this reason to appear.
  expect(await cast(2, 30, 0)).toMatchObject({ status: 400, body: { reason: 'wrong_price' } })
  expect(await cast(1, 30, 0, { user_id: users.rich.id })).toMatchObject({ status: 403 })
  // Vote 1 does not belong to a partner, so this portal must refuse it.
  expect(await cast(1, 30, 0, { vote_id: 1, vote_item_id: 101 })).toMatchObject({ status: 403 })
  await expectConsistentLedger()
})

it('spends nothing for a rejected vote', async () => {
  // Read here rather than written as numbers, because the tests above have already spent from this
  // wallet.
  const before = await walletOf(rich)
  const withdrawn = await clientOf(world, 'withdrawn@fans.test')
  const anonymous = await clientOf(world)
  // The reason is left out where a function rejects the request before it reaches the vote, and
  // body.reason must then be undefined. The last case can omit the other fields because
  // pic-voting-v2 compares user_id before it checks them.
  const cases: Array<[string, ReturnType<typeof vote>, number, string?]> = [
    ['not started', vote(rich, '1', { vote_id: 21, vote_item_id: 2101 }), 403, 'not_started'],
    ['ended', vote(rich, '1', { vote_id: 31, vote_item_id: 3101 }), 403, 'ended'],
    ['not visible yet', vote(rich, '1', { vote_id: 24, vote_item_id: 2401 }), 404, 'no_vote'],
    ['deleted vote', vote(rich, '1', { vote_id: 34, vote_item_id: 3401 }), 404, 'no_vote'],
    ['partner vote', vote(rich, '1', { vote_id: 5, vote_item_id: 501 }), 403, 'partner_vote'],
    ['candidate of another vote', vote(rich, '1', { vote_item_id: 201 }), 404, 'no_candidate'],
    ['removed candidate', vote(rich, '1', { vote_item_id: 112 }), 404, 'no_candidate'],
    ['more than the balance', vote(rich, '999999999'), 409, 'WALLET_INSUFFICIENT_BALANCE'],
    ['withdrawn user', vote(withdrawn, '1'), 403, 'ACCOUNT_DELETED'],
    ['signed out', vote(anonymous, '1'), 401],
    ['zero', vote(rich, '0'), 400],
    ['a negative amount', vote(rich, '-5'), 400],
    ['a fraction', vote(rich, '1.5'), 400],
    ['no request id', vote(rich, '1', { request_id: undefined }), 400],
    ['for another user', invoke(rich, 'pic-voting-v2', { user_id: users.poor.id }), 403],
  ]
  for (const [name, response, status, reason] of cases) {
    const { status: received, body } = await response
    expect([name, received, body.reason]).toEqual([name, status, reason])
  }
  // One comparison after all the cases is enough, since a charge by one of them would show up in
  // the balance.
  expect(await walletOf(rich)).toEqual(before)
})
