/*
 * Checks what a withdrawal erases, what it leaves, what it blocks afterwards, and how sign-in
 * treats withdrawn, returning and incomplete accounts. The tests share one world with its seeded
 * rows, so a user withdrawn in one test stays withdrawn for the tests after it; the two that
 * withdraw someone use different users. Requests go through clients, as an app would send them,
 * while direct SQL prepares rows and counts what is stored.
 */
import { randomUUID } from 'node:crypto'

import { expect, it, vi } from 'vitest'

import { users } from '../seed/users'
import { asCaller } from '../server/caller'
import { clientOf, createIdToken, invoke, openTestWorld } from '../testing'

const world = await openTestWorld()
const [{ id }, anonymous] = [users.rich, await clientOf(world)]

/**
 * The address doubles as the Google subject, so signing in twice with one address presents the
 * same identity. single() wants exactly one row and no filter is given, so the profile arrives
 * only when the client sees just its own row.
 */
async function signInAtGoogle(email: string) {
  const client = await clientOf(world)
  const token = createIdToken({ provider: 'google', sub: email, email })
  const { data } = await client.auth.signInWithIdToken({ provider: 'google', token })
  const { data: profile } = await client.from('user_profiles').select('*,user_agreement(id)').single()
  return { client, id: data.user?.id, profile }
}

/**
 * Counts the rows of the rich user, whose id is bound above. The select list is empty because only
 * the number of rows matters, and the table name is interpolated because SQL cannot bind an
 * identifier as a parameter.
 */
const count = async (table: string, owner = 'user_id') =>
  (await world.database.rows(`select from ${table} where ${owner} = $1`, [id])).length

it('deletes personal data at once, and keeps votes and purchases', async () => {
  const client = await clientOf(world, 'rich@fans.test')
  const kept = ['purchases', 'vote_pick']
  const before = await Promise.all(kept.map((table) => count(table)))
  // Without rows in both tables, the later comparison with `before` would also hold for a
  // withdrawal that had nothing to keep.
  expect(Math.min(...before)).toBeGreaterThan(0)
  // A draft that was public, with a comment of another user.
  const insertComment = 'insert into comments (comment_id, post_id, user_id) values ($1, $1, $2)'
  // $1 serves as both comment_id and post_id, so the comment is called post-11 like its post; the
  // check near the end finds it by that name.
  await world.database.rows(insertComment, ['post-11', users.poor.id])
  // A function, because the same query runs before and after the withdrawal. The order by id makes
  // the two lists comparable.
  const votes = () => anonymous.from('vote_item').select('id,vote_total').order('id')
  const totals = (await votes()).data

  expect((await invoke(client, 'delete-user', { userId: id })).status).toBe(200)
  const { data: profile } = await client.from('user_profiles').select().single()
  // Null, false and 0 count as erased. An empty string does not, so a column blanked that way
  // would show up in the list and fail the test.
  const remaining = Object.entries(profile).filter(([, value]) => value !== null && value !== false && value !== 0)
  expect(remaining.map(([column]) => column)).toEqual(['id', 'created_at', 'updated_at', 'deleted_at'])
  expect((await client.rpc('get_wallet_summary')).data).toMatchObject({ star: '0', bonus: '0', cotton: '0' })
  const { data: posts } = await anonymous.from('posts').select('title,content,deleted_at').eq('user_id', id)
  // The loop below would pass on an empty list, so this proves that the posts still exist as rows,
  // stripped of their text.
  expect(posts!.length).toBeGreaterThan(0)
  for (const post of posts!) expect(post).toEqual({ title: null, content: null, deleted_at: expect.any(String) })
  const deleted = [
    'qna_threads',
    'goonghap_results',
    'artist_user_bookmark',
    'server.withheld_words',
    'user_notifications',
  ]
  expect(await Promise.all(deleted.map((table) => count(table)))).toEqual(deleted.map(() => 0))
  expect(await Promise.all(kept.map((table) => count(table)))).toEqual(before)
  expect((await votes()).data).toEqual(totals)
  expect(await world.database.rows("select from comments where comment_id = 'post-11'")).toHaveLength(1)
  // Idempotent.
  expect((await invoke(client, 'delete-user', { userId: id })).status).toBe(200)
  // Equality with the first profile covers deleted_at and updated_at too, so a repeated call must
  // not move the time of the withdrawal.
  expect((await client.from('user_profiles').select().single()).data).toEqual(profile)
})

it('rejects every write of a withdrawn user with ACCOUNT_DELETED', async () => {
  const client = await clientOf(world, 'withdrawn@fans.test')
  const own = { user_id: users.withdrawn.id }
  const comment = { ...own, post_id: 'post-1', content: { ko: '아직 있어요' } }
  const reading = { ...own, artist_id: 1, user_birth_date: '2001-11-02', status: 'pending', is_paid: false }
  const rows = [
    client.from('comments').insert(comment),
    client.from('comment_likes').upsert({ ...own, comment_id: 'comment-1' }),
    client.from('user_profiles').update({ gender: 'male' }).eq('id', own.user_id),
    client.from('goonghap_results').insert(reading),
  ]
  for (const { status, error } of await Promise.all(rows)) {
    expect([status, error?.message]).toEqual([403, 'ACCOUNT_DELETED'])
  }
  // Storage reports errors in its own form, so this asks only for some error and not for the
  // reason.
  const file = client.storage.from('avatars').upload(`${own.user_id}/a.jpg`, new Blob(['a'], { type: 'image/jpeg' }))
  expect((await file).error).toBeTruthy()

  // The fake store issues a receipt for a paid order, so the receipt check below is refused
  // because of the account and not for want of a purchase.
  const order = { phone: 'any', productId: 'star500', owner: own.user_id, state: 'paid' }
  const paid = new Request('http://local/fakes/store/purchases', { method: 'POST', body: JSON.stringify(order) })
  const { receipt } = await (await world.fetch(paid)).json()
  const advert = { channel: 'ADMOB', platform: 'android', placement_id: 'unit', client_request_id: randomUUID() }
  const calls: Record<string, object> = {
    'voting-v2': { vote_id: 1, vote_item_id: 101, amount: '1', request_id: randomUUID() },
    'verify-receipt-v2': { receipt, productId: 'star500', user_id: own.user_id, platform: 'android' },
    'open-goonghap': { userId: own.user_id, goonghapId: 'reading-1' },
    'ad-reward-claim': advert,
    'ad-shortform-issue': {},
    'artist-request-add': { vote_id: 1, artist_id: 20 },
    'update-nickname': { nickname: '다시왔어요' },
  }
  for (const [name, body] of Object.entries(calls)) {
    const rejection = { status: 403, body: { reason: 'ACCOUNT_DELETED', message: expect.any(String) } }
    // The name stands on both sides so that a failed comparison tells which function answered
    // differently.
    expect([name, await invoke(client, name, body)]).toEqual([name, rejection])
  }
})

it('creates a new account for a withdrawn user after thirty days', async () => {
  const early = await signInAtGoogle('withdrawn@fans.test')
  expect([early.id, early.profile.deleted_at]).toEqual([users.withdrawn.id, expect.any(String)])
  // The rest pattern leaves only `id` in `returned`, the id of the new account.
  const { client, profile, ...returned } = await signInAtGoogle('returning@fans.test')
  expect(returned.id).not.toBe(users.returning.id)
  expect(profile).toMatchObject({ deleted_at: null, star_candy: 0, user_agreement: null })
  // A second sign-in must find the account that the first one created, and not create another.
  expect((await signInAtGoogle('returning@fans.test')).id).toBe(returned.id)
  expect(
    (await client.from('user_agreement').insert({ id: returned.id, terms: 'now', privacy: 'now' })).error,
  ).toBeNull()
})

it('creates a missing profile when the user accepts the terms', async () => {
  const { bare } = users
  const client = await clientOf(world, 'bare@fans.test')
  const agreement = { id: bare.id, terms: 'now', privacy: 'now' }
  expect((await client.from('user_agreement').upsert(agreement)).error).toBeNull()
  const { data } = await client.from('user_profiles').select('email,user_agreement(id)').single()
  expect(data).toEqual({ email: bare.email, user_agreement: { id: bare.id } })
})

it('deletes what was being written when the withdrawal began, and rejects what comes after', async () => {
  const { id: user_id } = users.mika
  const client = await clientOf(world, 'mika@fans.test')
  const comment = { post_id: 'post-1', user_id, content: { ko: '안녕' } }
  const isWithdrawalWaiting = async () => {
    // pg_locks covers the whole server, so the join on the database name keeps out locks of other
    // databases. A row that is not granted means that a session is waiting for an advisory lock.
    const waiting = `select from pg_locks join pg_database on oid = database
      where datname = current_database() and locktype = 'advisory' and not granted`
    return (await world.database.rows(waiting)).length > 0
  }
  const caller = { role: 'authenticated', userId: user_id, claims: { sub: user_id } }
  const results = await asCaller(world.database, caller, async (own) => {
    // Object.values follows the order in which `comment` declares its keys, which has to match $1
    // to $3.
    await own.rows('insert into comments (post_id, user_id, content) values ($1, $2, $3)', Object.values(comment))
    const withdrawal = invoke(client, 'delete-user', { userId: user_id })
    // Goes on once the withdrawal is seen waiting for its lock, or has already answered. If
    // neither happens within five seconds, waitUntil throws and the test fails.
    await Promise.race([withdrawal, vi.waitUntil(isWithdrawalWaiting, { timeout: 5_000 })])
    // The promises travel inside an object because an async function that returns a bare promise
    // waits for it. The withdrawal may be waiting for this very callback to end, so neither would
    // finish. Calling then() sends the late insert now, while the callback is still open.
    return {
      withdrawal,
      late: client
        .from('comments')
        .insert(comment)
        .then(({ status }) => status),
    }
  })
  expect([(await results.withdrawal).status, await results.late]).toEqual([200, 403])
  const { data } = await anonymous.from('comments').select('content').eq('user_id', user_id).not('content', 'is', null)
  expect(data).toEqual([])
})
