/*
 * Checks who may read and write which rows, columns and files, by sending the same kinds of
 * requests as a visitor, as two users and, where needed, as an operator. `world.database` prepares
 * states that no client could set. The tests share one world, and several create the parent rows
 * that their own later steps need. Where a refusal leaves no error, the test reads the data back
 * instead.
 */
import { expect, it } from 'vitest'

import { users } from '../seed/users'
import { clientOf, createIdToken, openTestWorld } from '../testing'

const world = await openTestWorld()
const [anonymous, rich, poor] = await Promise.all([
  clientOf(world),
  clientOf(world, 'rich@fans.test'),
  clientOf(world, 'poor@fans.test'),
])

/**
 * Each table with the column that holds the id of the owner.
 */
const personal = [
  ['user_profiles', 'id'],
  ['user_agreement', 'id'],
  ['candy_ledger', 'user_id'],
  ['vote_pick', 'user_id'],
  ['artist_user_bookmark', 'user_id'],
  ['user_notifications', 'user_id'],
  ['qna_threads', 'user_id'],
  ['goonghap_results', 'user_id'],
] as const

it.each(personal)('lets users read only their own rows of %s', async (table, owner) => {
  const own = await rich.from(table).select(owner)
  // The query has no filter, so the set proves two things: `rich` has at least one row in the
  // table, and no row of anybody else came along.
  expect(new Set(own.data?.map((row: Record<string, string>) => row[owner]))).toEqual(new Set([users.rich.id]))
  for (const client of [anonymous, poor]) {
    // Filtering by the owner asks for exactly the rows that the test above has shown to exist, so
    // an empty list means hidden and not missing.
    expect((await client.from(table).select(owner).eq(owner, users.rich.id)).data).toEqual([])
  }
})

it('lets no user change candy, admin rights or the rows of others', async () => {
  const results = await Promise.all([
    poor.from('user_profiles').update({ star_candy: 1_000_000 }).eq('id', users.poor.id),
    poor.from('user_profiles').update({ is_admin: true }).eq('id', users.poor.id),
    poor.from('candy_ledger').insert({ user_id: users.poor.id, currency: 'STAR_CANDY', delta: 5 }),
    poor.from('vote_pick').insert({ user_id: users.poor.id, vote_id: 1, vote_item_id: 101, amount: 5 }),
    poor.from('user_agreement').upsert({ id: users.rich.id, terms: 'now', privacy: 'now' }),
    rich.from('comments').update({ likes: 1_000 }).eq('user_id', users.rich.id),
    poor.storage.from('qna_attachments').upload(`qna/${users.rich.id}/1/a.txt`, new Blob(['a'])),
    poor.rpc('cast_vote', { p_user: users.rich.id, p_vote: 1, p_item: 101, p_amount: 5, p_currencies: [] }),
  ])
  for (const { error } of results) expect(error).toBeTruthy()
  // The same upload into the user's own folder works, so the one above failed because of the
  // folder.
  const own = await poor.storage.from('qna_attachments').upload(`qna/${users.poor.id}/1/a.txt`, new Blob(['a']))
  expect(own.error).toBeNull()
  // This update may simply match no row and report no error, so it is not in the list above. The
  // unchanged total is the proof.
  await poor.from('vote_item').update({ vote_total: 9 }).eq('id', 101)
  const { data } = await anonymous.from('vote_item').select('vote_total').eq('id', 101).single()
  expect(data?.vote_total).toBe(403_433)
})

it('rejects ids and times from users, and limits the length of an inquiry', async () => {
  const own = { user_id: users.poor.id, title: '안녕하세요' }
  // Creates one parent for each kind of attachment, because a missing parent would be a second
  // reason for a refusal.
  await poor.from('posts').insert({ ...own, post_id: 'own', content: [] })
  const { data: thread } = await poor.from('qna_threads').insert(own).select('id').single()
  const message = { thread_id: thread!.id, user_id: own.user_id }
  const { data: written } = await poor.from('qna_messages').insert(message).select('id').single()
  const { data: album } = await poor.from('library').insert({ title: '앨범' }).select('id').single()
  const file = { file_name: 'a.jpg', file_path: 'a.jpg' }
  // The smallest row that each table accepts.
  const rows = {
    qna_threads: own,
    qna_messages: message,
    qna_attachments: { ...file, message_id: written!.id },
    post_attachments: { ...file, post_id: 'own' },
    library: own,
  }
  for (const [table, row] of Object.entries(rows)) {
    const write = async (changes: object) => (await poor.from(table).insert({ ...row, ...changes })).status
    // The same row passes without an id and fails with one, so the id is the only cause.
    expect([table, await write({}), await write({ id: 999 })]).toEqual([table, 201, 403])
  }
  expect((await poor.from('qna_threads').insert({ ...own, created_at: '2099-01-01' })).status).toBe(403)
  // Quotation marks take two characters each in JSON, so the accepted text of 10,000 is about
  // 20,000 in the request.
  for (const [length, status] of [
    [10_000, 201],
    [1_000_000, 403],
  ] as const) {
    expect((await poor.from('qna_messages').insert({ ...message, content: '"'.repeat(length) })).status).toBe(status)
  }
  // An id cannot be changed later either, not even in the user's own row.
  expect((await poor.from('library').update({ id: 999 }).match(album!)).status).toBe(403)
})

it('limits the files of an inquiry and of a post, and takes none for a closed inquiry', async () => {
  const own = { user_id: users.rich.id }
  const { data: thread } = await rich
    .from('qna_threads')
    .insert({ ...own, title: '문의' })
    .select('id')
    .single()
  const { data: message } = await rich
    .from('qna_messages')
    .insert({ ...own, thread_id: thread!.id })
    .select('id')
    .single()
  await rich.from('posts').insert({ ...own, post_id: 'files', content: [] })
  const parents = { qna_attachments: { message_id: message!.id }, post_attachments: { post_id: 'files' } }
  // Sends all files in one request, so a limit has to count the rows of the request as well as
  // those already stored.
  const attach = async (table: keyof typeof parents, count: number, length = 100) => {
    const file = { ...parents[table], file_name: 'a.jpg', file_path: 'a'.repeat(length) }
    return (await rich.from(table).insert(Array.from({ length: count }, () => file))).status
  }
  for (const table of ['qna_attachments', 'post_attachments'] as const) {
    // The order matters: a path of 24,000 characters and a batch of 101 files are refused first
    // and must leave nothing behind, because 100 files then still fit. The next single file is one
    // too many.
    const statuses = [await attach(table, 1, 24_000), await attach(table, 101), await attach(table, 100)]
    expect([table, ...statuses, await attach(table, 1)]).toEqual([table, 403, 413, 201, 413])
  }
  // With the inquiry emptied, the limit on files can no longer be the reason. The 403 instead of
  // 413 then comes from the status.
  await world.database.rows('delete from qna_attachments where message_id = $1', [message!.id])
  await world.database.rows("update qna_threads set status = 'RESOLVED' where id = $1", [thread!.id])
  expect(await attach('qna_attachments', 1)).toBe(403)
})

it('hides drafts of the operators and the reason of a ban', async () => {
  await world.database.rows("update faqs set status = 'DRAFT' where id = 1")
  for (const table of ['notices', 'faqs']) {
    const { data } = await anonymous.from(table).select('status')
    // The set must hold 'PUBLISHED' and nothing else, so a table that returned no rows would fail
    // as well.
    expect(new Set(data?.map(({ status }) => status))).toEqual(new Set(['PUBLISHED']))
  }
  // The row is readable and one of its columns is not, so the right depends on the columns asked
  // for. A client that selects all of them would be refused too.
  const bans = (columns: string) => anonymous.from('device_bans').select(columns).eq('device_id', 'banned-device')
  expect((await bans('device_id')).data).toHaveLength(1)
  expect((await bans('reason')).status).toBe(401)
})

it('gives a device to the user who signed in last, and hides the row of the user before', async () => {
  const register = (client: typeof rich, user_id: string) =>
    client.from('devices').upsert({ device_id: 'shared', user_id }, { onConflict: 'device_id' })
  expect((await register(rich, users.rich.id)).error).toBeNull()
  // The second upsert takes over a row that belongs to another user and that `poor` cannot read
  // before. It has to succeed without an error.
  expect((await register(poor, users.poor.id)).error).toBeNull()
  expect((await rich.from('devices').select('*').eq('device_id', 'shared')).data).toEqual([])
  expect((await poor.from('devices').select('*').eq('device_id', 'shared')).data).toHaveLength(1)
})

it('pages through the history of one currency, for signed-in users only', async () => {
  // Null starts at the first page; after that the cursor comes from the page before.
  const fetchPage = (cursor: string | null) =>
    rich.rpc('get_currency_history', { p_currency: 'COTTON_CANDY', p_cursor: cursor, p_limit: 20 })
  const { data: first } = await fetchPage(null)
  const { data: second } = await fetchPage(first.next_cursor)
  // 25 entries in pages of 20 give 20 and then 5, and the missing cursor marks the end. The total
  // is a string.
  expect([first.items.length, first.total_count, second.items.length, second.next_cursor]).toEqual([20, '25', 5, null])
  const items = [...first.items, ...second.items]
  // 25 different ids in 20 + 5 items mean that the pages neither overlap nor leave a gap.
  expect(new Set(items.map(({ id }) => id)).size).toBe(25)
  expect(items.reduce((sum, { delta }) => sum + Number(delta), 0)).toBe(45)
  for (const name of ['get_wallet_summary', 'get_currency_history']) {
    const { error } = await anonymous.rpc(name, name === 'get_wallet_summary' ? {} : { p_currency: 'COTTON_CANDY' })
    expect(error).toMatchObject({ code: 'P0001', message: 'WALLET_UNAUTHENTICATED' })
  }
})

it('returns an empty wallet for a user without a profile', async () => {
  const { data } = await (await clientOf(world, 'bare@fans.test')).rpc('get_wallet_summary')
  // Amounts are strings, also when they are zero, and the user gets a wallet instead of an error.
  expect(data).toMatchObject({ star: '0', bonus: '0', cotton: '0', cotton_next_expires_at: null })
})

it('creates a profile, but no agreement, at the first sign-in with a provider', async () => {
  const client = await clientOf(world)
  const token = { provider: 'kakao', sub: 'k-77', email: 'somebody@else.test', name: '처음온사람'.repeat(2_000) }
  await client.auth.signInWithIdToken({ provider: 'kakao', token: createIdToken(token) })
  const select = 'nickname,star_candy,user_agreement(id,terms,privacy)'
  const read = () => client.from('user_profiles').select(select).single()
  // The name has 5 × 2,000 = 10,000 characters and is cut to 5 × 20 = 100 instead of blocking the
  // sign-in. The agreement stays null until the user sends one.
  expect((await read()).data).toEqual({ nickname: '처음온사람'.repeat(20), star_candy: 0, user_agreement: null })
  const { data } = await client.auth.getUser()
  await client.from('user_agreement').upsert({ id: data.user!.id, terms: 'now', privacy: 'now' }, { onConflict: 'id' })
  expect((await read()).data?.user_agreement).toMatchObject({ id: data.user!.id })
})

it('accepts avatars only from the owner’s folder, so that no other host learns who reads', async () => {
  const setAvatar = async (avatar_url: string | null) =>
    (await poor.from('user_profiles').update({ avatar_url }).eq('id', users.poor.id)).status
  const folder = `http://local/storage/v1/object/public/avatars/${users.poor.id}`
  // Covers another host, another host with the right path, a way out of the folder by `..`, a name
  // that is too long, and an address without a scheme.
  const rejected = [
    'https://spy.example/face.png',
    `https://spy.example/storage/v1/object/public/avatars/${users.poor.id}/face.jpg`,
    `${folder}/../${users.rich.id}/avatar_1.jpg`,
    `${folder}/${'a'.repeat(1_000)}.jpg`,
    '//spy.example/face.png',
  ]
  for (const url of rejected) expect([url, await setAvatar(url)]).toEqual([url, 403])
  // Null removes the picture and must stay possible.
  expect([await setAvatar(`${folder}/avatar_1.jpg`), await setAvatar(null)]).toEqual([204, 204])
  // An image from the provider does not block other changes.
  expect((await rich.from('user_profiles').update({ gender: 'female' }).eq('id', users.rich.id)).status).toBe(204)
})

it('marks the messages of an operator in the inquiry of a user', async () => {
  const admin = await clientOf(world, 'admin@fans.test')
  const thread = { user_id: users.poor.id, title: '문의' }
  const { data } = await poor.from('qna_threads').insert(thread).select('id').single()
  // The message does not say who is an operator; the flag in the answer is set by the database.
  const sendMessage = async (client: typeof rich, { id }: { id: string }) => {
    const message = { thread_id: data!.id, user_id: id, content: '답변' }
    return (await client.from('qna_messages').insert(message).select('is_admin_message')).data
  }
  // The calls run in order. `rich` neither owns the inquiry nor is an operator, so nothing is
  // stored and the data is null.
  expect([
    await sendMessage(poor, users.poor),
    await sendMessage(admin, users.admin),
    await sendMessage(rich, users.rich),
  ]).toEqual([[{ is_admin_message: false }], [{ is_admin_message: true }], null])
})
