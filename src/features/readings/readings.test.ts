/*
 * Exercises creating, processing, paying for and choosing the language of a reading against a test
 * backend. Failures are staged in two ways: `fetch` is replaced for matching URLs, or a field of
 * `network` is set. The tests use one backend and share some readings, so what one of them stores
 * may still be there for the next.
 */
import { afterEach, expect, test, vi } from 'vitest'

import { query, queryClient } from '#/backend'
import { openTestBackend, signInAs } from '#/backend/testing'
import { ArtistModel } from '#/models/artist'
import { LocalizedGoonghap } from '#/models/goonghap'

import { createReading, findSameReading } from './input/create-reading'
import { retryProcessing } from './processing'
import { goonghapProvider, reloadReading, dayOf } from './readings'
import { anyResult } from './result/languages'
import { openReading } from './result/open-reading'

const { world, network } = await openTestBackend()

/** Responds with an error to writes whose URL contains `part`. With `isDone` the server processes them all the same. */
function respondWith(status: number, part: string, { isDone = false } = {}) {
  // Taken before the spy is installed: `respond` would call itself endlessly if it looked up
  // `globalThis.fetch` later.
  const reach = globalThis.fetch
  const respond = async (input: RequestInfo | URL, init?: RequestInit) => {
    const request = new Request(input, init)
    // Reads pass through, so a test can still see what the server has stored while its writes
    // appear to fail.
    if (request.method === 'GET' || !request.url.includes(part)) return reach(request)
    // The server's real answer is awaited and then dropped, so the write is finished before the
    // caller sees an error.
    if (isDone) await reach(request)
    return Response.json({ message: 'out of memory' }, { status })
  }
  vi.spyOn(globalThis, 'fetch').mockImplementation(respond)
}
// Restores `fetch` even if an expectation failed midway. This does not reset the fields of
// `network`, so each test clears those that it sets.
afterEach(() => void vi.restoreAllMocks())

/**
 * Reads the stored balance, not the cached profile. `single` needs exactly one row, so the backend
 * must return just the profile of the signed-in user.
 */
const candy = async () =>
  Number((await query((db) => db.from('user_profiles').select('star_candy').single())).star_candy)

test('a new reading is processed automatically, keeps the birth date and is charged once despite lost responses', async () => {
  await signInAs('rich@fans.test')
  const artist = ArtistModel.fromJson(
    await query((db) => db.from('artist').select('*').not('birth_date', 'is', null).limit(1).single()),
  )
  const birth = { day: '1999-11-02', slot: null, gender: 'female' }
  respondWith(502, 'goonghap_results', { isDone: true })
  const { id } = await createReading(artist, birth)
  vi.restoreAllMocks()
  expect((await findSameReading(artist, birth)).exists).toBe(true)
  // The birth time is part of the comparison: the same day with slot "10" counts as a different
  // reading.
  expect((await findSameReading(artist, { ...birth, slot: '10' })).exists).toBe(false)
  // Nothing here awaits the processing, which runs in the background, so the status is polled.
  await expect.poll(async () => (await reloadReading(id))?.status, { timeout: 5_000 }).toBe('completed')
  const reading = await reloadReading(id)
  expect([reading && dayOf(reading.birthDate), reading?.isPaid]).toEqual(['1999-11-02', false])

  const before = await candy()
  network.losesAnswerOf = 'goonghap'
  expect(await openReading(id)).toBe('unknown')
  delete network.losesAnswerOf
  respondWith(504, 'open-goonghap', { isDone: true })
  // The 504 hides the server's answer, so this "success" can come only from the refetched reading,
  // which shows that it is paid. If the call before was charged, the user still needs 100 candy
  // here, or the balance check would return "alreadyPaid" first.
  expect(await openReading(id)).toBe('success')
  vi.restoreAllMocks()
  expect(await openReading(id)).toBe('alreadyPaid')
  // Three calls cost the price of one reading.
  expect(before - (await candy())).toBe(100)
})

test('a retry of a failed reading rejects if it fails again, keeps the stored error, and can be repeated', async () => {
  await signInAs('rich@fans.test')
  respondWith(500, 'functions/v1/goonghap')
  await expect(retryProcessing('reading-3')).rejects.toThrow('out of memory')
  // The stored status is not "pending", so there is one attempt and `markFailed` is skipped. It
  // would have appended the new error to this text.
  expect((await reloadReading('reading-3'))?.errorMessage).toBe('Failed after 3 attempts')
  vi.restoreAllMocks()
  await retryProcessing('reading-3')
  expect((await reloadReading('reading-3'))?.status).toBe('completed')
})

test('a retry waits for a reading that the server finishes after its response', async () => {
  await signInAs('rich@fans.test')
  const reach = globalThis.fetch
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (input, init) => {
    if (!new Request(input, init).url.includes('functions/v1/goonghap')) return reach(input, init)
    // The success response arrives at once, but the server gets the request half a second later.
    // The first poll must find the reading pending; after a pause of 3 seconds the next one finds
    // it completed.
    setTimeout(() => void reach(input, init), 500)
    return Response.json({ success: true })
  })
  await retryProcessing('reading-2')
  expect((await reloadReading('reading-2'))?.status).toBe('completed')
})

test('a paid reading is unlocked, also if the connection is lost after the payment', async () => {
  await signInAs('rich@fans.test')
  await retryProcessing('reading-3')
  expect((await reloadReading('reading-3'))?.isPaid).toBe(false)
  // A faulty gateway responds with status 200.
  network.gateway = { url: 'open-goonghap', body: '{"status":"ok"}' }
  // The body has no `success: true`, so `pay` can't tell the outcome, and the refetched reading
  // doesn't show a payment either.
  expect(await openReading('reading-3')).toBe('unknown')
  delete network.gateway
  const reach = globalThis.fetch
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (input, init) => {
    const response = await reach(input, init)
    // Set after the payment's response has arrived: that answer gets through, but the refetches
    // that follow it fail.
    network.isCut ||= new Request(input, init).url.includes('open-goonghap')
    return response
  })
  expect(await openReading('reading-3')).toBe('success')
  // Looks only into the cache. `openReading` must have set `isPaid` there itself, because the
  // reading could not be refetched.
  expect(queryClient.getQueryData(goonghapProvider('reading-3').queryKey)?.isPaid).toBe(true)
  network.isCut = false
  // The payment may have used the last candy.
  await world.database.rows('update user_profiles set star_candy = 99')
  // With 99 candy, one less than the price, `openReading` sends no payment. It reloads the reading
  // and finds it paid, instead of reporting a lack of candy.
  expect(await openReading('reading-3')).toBe('alreadyPaid')
})

// Each list ends with the expected language, so a choice by position would fail. The rows cover
// the exact variant, plain "zh" where "zh-CN" is missing, English before Korean, and finally
// whatever exists.
test.each([
  ['zh_TW', ['ko', 'en', 'zh-TW']],
  ['zh_CN', ['ko', 'en', 'zh']],
  ['th', ['ja', 'ko', 'en']],
  ['th', ['ja']],
])('for the language %s, of the results in %s, the last one is chosen', (locale, languages) => {
  const results = languages.map((language) => [language, LocalizedGoonghap.fromJson({ language })] as const)
  expect(anyResult({ localizedResults: Object.fromEntries(results) }, locale)?.language).toBe(languages.at(-1))
})
