/*
 * Tests readings from their creation to payment, with one user as the owner and another as the
 * outsider. Readings are inserted directly into the table as the application does, then computed,
 * translated and opened through the functions. The tests share one world, so balances are compared
 * with a value read beforehand where earlier steps may matter.
 */
import type { SupabaseClient } from '@supabase/supabase-js'
import { expect, it } from 'vitest'

import { GoonghapModel } from '#/models/goonghap'

import { users } from '../seed/users'
import { clientOf, invoke, openTestWorld } from '../testing'

const world = await openTestWorld()
const [rich, poor] = await Promise.all([clientOf(world, 'rich@fans.test'), clientOf(world, 'poor@fans.test')])

/**
 * Inserts a pending, unpaid reading with the rights of the given client, and returns its id as a
 * string for use in later requests.
 */
const createReading = async (client: SupabaseClient, userId: string) => {
  const births = { idol_birth_date: '1999-03-05T00:00:00.000', user_birth_date: '2001-11-02T00:00:00.000' }
  const reading = { user_id: userId, artist_id: 1, ...births, user_birth_time: null, gender: 'male', status: 'pending' }
  const { data } = await client
    .from('goonghap_results')
    .insert({ ...reading, is_paid: false })
    .select()
    .single()
  return String(data.id)
}

it('computes a reading only for its owner, and keeps the birth date unchanged', async () => {
  const id = await createReading(rich, users.rich.id)
  // The outsider gets 404 rather than 403, so the answer does not reveal that the reading exists.
  expect((await invoke(poor, 'goonghap', { goonghap_id: id })).status).toBe(404)
  expect((await invoke(rich, 'goonghap', { goonghap_id: id })).status).toBe(200)
  // There are no texts in fil, so it covers the fallback: the English texts are stored under the
  // requested code.
  for (const language of ['zh-CN', 'fil']) {
    expect((await invoke(rich, 'goonghap-i18n', { goonghap_id: id, language })).status).toBe(200)
  }
  const select = '*,artist(*),i18n:goonghap_results_i18n(language,score,score_title,goonghap_summary)'
  const { data } = await rich.from('goonghap_results').select(select).eq('id', id).single()
  // The date must come back without a shift by a time zone, which could move a birth to the day
  // before.
  expect(data.user_birth_date).toBe('2001-11-02T00:00:00')
  const reading = GoonghapModel.fromJson(data)
  // Two languages were requested above; en and ko are there without a request of their own.
  expect([reading.status, Object.keys(reading.localizedResults!).toSorted()]).toEqual([
    'completed',
    ['en', 'fil', 'ko', 'zh-CN'],
  ])
  expect((await rich.rpc('get_goonghap_i18n', { p_goonghap_id: id })).data).toHaveLength(4)
  expect((await poor.rpc('get_goonghap_i18n', { p_goonghap_id: id })).data).toEqual([])
})

it('charges for a reading once, and nothing if the balance is too low', async () => {
  const star = async (client: SupabaseClient) => Number((await client.rpc('get_wallet_summary')).data.star)
  const open = (client: SupabaseClient, userId: string, goonghapId: string) =>
    invoke(client, 'open-goonghap', { userId, goonghapId })
  const before = await star(rich)
  // Three concurrent requests for one reading may take the price of 100 once. The two others
  // report it as already paid.
  const responses = await Promise.all([1, 2, 3].map(() => open(rich, users.rich.id, 'reading-4')))
  expect(responses.filter(({ body }) => !body.alreadyPaid)).toHaveLength(1)
  expect(await star(rich)).toBe(before - 100)
  // The balance of 3 is below the price of 100, and must still be 3 after the rejection.
  const rejected = await open(poor, users.poor.id, await createReading(poor, users.poor.id))
  expect(rejected.body).toMatchObject({ code: 'PAYMENT_FAILED', message: expect.stringContaining('insufficient') })
  expect(await star(poor)).toBe(3)
  expect((await open(poor, users.rich.id, 'reading-4')).status).toBe(403)
})

it('lets users mark a pending reading as failed, and change nothing else of the result', async () => {
  // Selecting the id returns the changed rows, so a length of 1 proves that the update reached the
  // reading. An update that matches no row would otherwise look like a success.
  const change = (id: string, changes: object) =>
    rich.from('goonghap_results').update(changes).eq('id', id).select('id')
  const id = await createReading(rich, users.rich.id)
  expect((await change(id, { id, is_ads: true })).data).toHaveLength(1)
  expect((await change(id, { status: 'error', error_message: 'Failed' })).data).toHaveLength(1)
  expect((await change('reading-1', { status: 'error' })).status).toBe(403)
  // Writing these would let users unlock a reading without paying, or choose their own score.
  for (const changes of [{ is_paid: true }, { score: 100 }]) expect((await change(id, changes)).status).toBe(403)
})
