/*
 * Runs bookmark changes against a test backend and compares three views of them: the cached list,
 * the stored rows and the local bookmark state. The first test is one long story in which each
 * step starts from the bookmarks left by the step before, so its order matters. The second checks
 * only how changes reorder rows, without the backend.
 */
import { beforeEach, expect, test, vi } from 'vitest'

import { queryClient } from '#/backend'
import { openTestBackend, signInAs } from '#/backend/testing'
import { setLanguage } from '#/l10n'
import { ArtistModel } from '#/models/artist'

import { bookmarkStateProvider, applyBookmarkChanges } from './bookmark-state'
import { asyncBookmarkedArtistsProvider } from './bookmarked-artists'
import { toggleBookmark } from './toggle-bookmark'

const { world, network } = await openTestBackend()

const artist = (id: number, isBookmarked = false) => ArtistModel.fromJson({ id, name: {}, isBookmarked })
const followed = async () => (await queryClient.fetchQuery(asyncBookmarkedArtistsProvider())).map(({ id }) => id)
const stored = async (userId: string) => {
  const own = 'select artist_id from artist_user_bookmark where user_id = $1 order by artist_id'
  return (await world.database.rows<{ artist_id: string }>(own, [userId])).map(({ artist_id }) => Number(artist_id))
}

beforeEach(async () => {
  await setLanguage('ko')
  network.isCut = false
})

test('quick taps never exceed five bookmarks, and another user does not see them', async () => {
  const userId = await signInAs('rich2@fans.test')
  expect(await followed()).toEqual([4])
  // One artist is followed already, so 7, 8, 9 and 10 fill the limit of five and 11 is refused.
  // The refused change leaves no entry in `changes`.
  await Promise.all([7, 8, 9, 10, 11].map((id) => toggleBookmark(artist(id), true)))
  expect(await followed()).toEqual([10, 9, 8, 7, 4])
  expect(await stored(userId)).toEqual([4, 7, 8, 9, 10])
  expect([...bookmarkStateProvider.getState().changes.keys()]).toEqual([7, 8, 9, 10])

  network.isCut = true
  // The write fails, so nothing stays pending and the state keeps the last settled value, true.
  await toggleBookmark(artist(7), false)
  expect(bookmarkStateProvider.getState().pending.size).toBe(0)
  expect(bookmarkStateProvider.getState().changes.get(7)).toBe(true)
  network.isCut = false

  // Both changes wait for the same lock and run in the order of the calls, so the row is deleted
  // and then inserted again.
  await Promise.all([toggleBookmark(artist(7), false), toggleBookmark(artist(7), true)])
  expect(await stored(userId)).toContain(7)

  // Only the responses to writes are lost.
  const reach = globalThis.fetch
  // The backend carries out each write, but the caller sees a 502. Reads still work, so the check
  // after the write can find that the change was made. Without 7 there are four bookmarks, which
  // leaves room for 12.
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (input, init) => {
    const response = await reach(input, init)
    return (init?.method ?? 'GET') === 'GET' ? response : new Response('Bad gateway', { status: 502 })
  })
  await toggleBookmark(artist(7), false)
  await toggleBookmark(artist(12), true)
  vi.restoreAllMocks()
  expect(bookmarkStateProvider.getState().changes.get(7)).toBe(false)
  expect([await followed(), await stored(userId)]).toEqual([
    [12, 10, 9, 8, 4],
    [4, 8, 9, 10, 12],
  ])

  await signInAs('rich@fans.test')
  expect(bookmarkStateProvider.getState().changes.size).toBe(0)
  expect(await followed()).toEqual([1, 3, 6, 14, 26])
})

test('a newly followed artist becomes the last of the followed ones, an unfollowed one the first of the others', () => {
  const rows = [artist(1, true), artist(2, true), artist(3), artist(4), artist(5)]
  const order = (changes: [number, boolean][]) => applyBookmarkChanges(rows, new Map(changes)).map(({ id }) => id)
  expect(order([[5, true]])).toEqual([1, 2, 5, 3, 4])
  expect(order([[1, false]])).toEqual([2, 1, 3, 4, 5])
  // 1 moves behind 2, then 2 moves to the front of the others, which gives 2, 1, 3. The changes to
  // 9, which is not among the rows, and to 3, which is not followed, have no effect.
  expect(
    order([
      [1, false],
      [2, false],
      [9, true],
      [3, false],
    ]),
  ).toEqual([2, 1, 3, 4, 5])
})
