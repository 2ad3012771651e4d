/*
 * Runs the artist and board searches against a test backend and compares them with its rows.
 * Artist lists are read through an observer, as a list on screen would do it, and the recorded
 * requests show what came from the cache. Only the session and the query cache are reset before
 * each test: the database is shared, so rows that a test leaves behind are still there for the
 * next one.
 */
import { InfiniteQueryObserver } from '@tanstack/react-query'
import { beforeEach, expect, test } from 'vitest'

import { queryClient } from '#/backend'
import { signOut } from '#/backend/session'
import { openTestBackend, signInAs } from '#/backend/testing'

import { clearArtistSearchCache, searchArtists, searchBoards, type ArtistSearch } from '.'

const { world, network } = await openTestBackend()

/** Fetches all pages, like a user who scrolls to the end. `between` runs after the first page. */
async function fetchAll(search: Partial<ArtistSearch>, between = async () => {}) {
  // An observer applies `select`, which a plain fetch would not, so the removal of duplicates is
  // tested too.
  const observer = new InfiniteQueryObserver(
    queryClient,
    searchArtists({ query: '', scope: 'kpopAndMusical', ...search }),
  )
  // The first subscription starts the fetch; the listener itself has nothing to do.
  const leave = observer.subscribe(() => {})
  await expect.poll(() => observer.getCurrentResult().isSuccess).toBe(true)
  await between()
  while (observer.getCurrentResult().hasNextPage) await observer.fetchNextPage()
  // Without a subscriber the query becomes inactive, and only then can `clearArtistSearchCache`
  // remove it.
  leave()
  return observer.getCurrentResult().data!.pages.flat()
}
const ids = async (search: Partial<ArtistSearch>) => (await fetchAll(search)).map(({ id }) => id)

// Cached lists stay fresh for minutes, so without the clearing a test could see the artists of the
// one before.
beforeEach(async () => {
  await signOut()
  queryClient.clear()
})

test('every artist is listed once, also if an artist is added while the list is fetched', async () => {
  // 45 artists share a Korean name and 25 have none. Both groups are longer than a page of 20, so
  // a page ends within each and the next has to continue by id. The comma and the quotes have a
  // meaning in filters and must not break the cursor.
  await world.database.rows(`
    insert into artist (id, name, is_kpop) select 900 + n, '{"ko": "같은, \\"이름\\""}', true from generate_series(1, 45) n;
    insert into artist (id, name, is_musical) select 960 + n, '{"en": "Without"}', true from generate_series(1, 25) n`)
  // Read before the extra artist is added, so that one is not expected.
  const there = await world.database.rows<{ id: string }>(
    `select id from artist where id <> 0 and deleted_at is null order by name->>'ko' nulls last, id`,
  )
  const shown = await fetchAll({}, async () => {
    // This name sorts into the part already fetched. With offsets, the rows behind it would move
    // down by one and the next page would repeat one.
    await world.database.rows(`insert into artist (id, name, is_kpop) values (990, '{"ko": "가가"}', true)`)
  })
  expect(shown.map(({ id }) => id)).toEqual(there.map(({ id }) => Number(id)))
  await world.database.rows('delete from artist where id > 900')
})

test('invalid artists are skipped, and the list continues after them', async () => {
  const before = await ids({})
  // The end of a statement, shared by the queries and the update below.
  const group = `from artist_group where id = (select group_id from artist where id = ${before[0]})`
  const members = await world.database.rows<{ id: string }>(
    `select id from artist where group_id = (select id ${group})`,
  )
  const [{ name } = { name: null }] = await world.database.rows<{ name: object }>(`select name ${group}`)
  const rename = (next: unknown) =>
    world.database.rows(`update artist_group set name = $1 where id = (select id ${group})`, [JSON.stringify(next)])
  // A text where an object belongs makes the group invalid, and with it each artist that contains
  // it.
  await rename('only a text')
  queryClient.clear()
  // The whole group is missing, but the others keep their order and the list does not end early.
  expect(await ids({})).toEqual(before.filter((id) => !members.some((member) => Number(member.id) === id)))
  await rename(name)
})

test('a query matches the names of artists and groups, in any language and by Korean initials', async () => {
  await world.database.rows(
    `insert into artist (id, name, is_kpop) values (901, '{"ko": "(여자)100%, \\"별\\""}', true)`,
  )
  // The blanks around the name are trimmed before the search.
  expect(await ids({ query: ' HARIN ' })).toEqual([1])
  expect(await ids({ query: 'ソ・ハリン' })).toEqual([1])
  expect(await ids({ query: 'ㅅㅎㄹ' })).toEqual([1])
  expect(await ids({ query: '루미나' })).toEqual([1, 8, 7])
  expect(await ids({ query: 'ㄹㅁㄴ' })).toEqual([1, 8, 7])
  // The query is part of both sides, so that a failure tells which one it was.
  for (const query of ['(여자)', '100%,', '"별"']) expect([query, await ids({ query })]).toEqual([query, [901]])
  // As wildcards, these characters would match the '0%,' in the name of artist 901; taken
  // literally, they match nothing.
  expect(await ids({ query: '0_%' })).toEqual([])
  network.requests.length = 0
  // Punctuation alone is not searchable, so it gives an empty list before any request.
  expect(await ids({ query: ' (,*) ' })).toEqual([])
  expect(network.requests).toEqual([])
})

test('bookmarked artists come first and are marked in search results, for each user separately', async () => {
  await signInAs('rich@fans.test')
  const marked = (artists: Awaited<ReturnType<typeof fetchAll>>) =>
    artists.filter(({ isBookmarked }) => isBookmarked).map(({ id }) => id)
  const artists = await fetchAll({ includeBookmarks: true })
  expect(artists.slice(0, 5).map(({ id }) => id)).toEqual([1, 3, 6, 14, 26])
  // The sorted list brings these artists again without the mark, so the marked ones at the front
  // must be the copies that are kept.
  expect(marked(artists)).toEqual([1, 3, 6, 14, 26])
  expect(new Set(artists.map(({ id }) => id)).size).toBe(artists.length)
  for (const query of ['서하린', 'ㅅㅎㄹ'])
    expect(marked(await fetchAll({ query, includeBookmarks: true }))).toEqual([1])

  // The same search ran just before, so the whole answer has to come from the cache.
  network.requests.length = 0
  await fetchAll({ query: '서하린', includeBookmarks: true })
  expect(network.requests).toEqual([])
  // Changes the table behind the app's back; the cached artists would stay marked if the cache
  // were not cleared.
  await world.database.rows('delete from artist_user_bookmark where artist_id = 1')
  clearArtistSearchCache()
  expect(marked(await fetchAll({ query: '서하린', includeBookmarks: true }))).toEqual([])

  // The cache is not cleared here: the user id in the query key keeps the two users apart.
  await signInAs('rich2@fans.test')
  expect(marked(await fetchAll({ includeBookmarks: true }))).toEqual([4])
})

test('approved boards are found by their name in any language', async () => {
  // A plain fetch skips `select`, so the pages still have their `rows`.
  const found = async (query: string, locale = 'ko') =>
    (await queryClient.fetchInfiniteQuery(searchBoards(query, null, locale))).pages.flatMap(({ rows }) =>
      rows.map(({ boardId }) => boardId),
    )
  // 'asked' and 'nobody' contain the text as well, but one is pending and the other belongs to
  // artist 0, so neither may be found.
  await world.database.rows(`
    insert into boards (board_id, artist_id, name, status) values
      ('open', 1, '{"ja": "星, (月)"}', 'approved'), ('asked', 1, '{"ja": "二星, (月)"}', 'pending'),
      ('nobody', 0, '{"ja": "星, (月)"}', 'approved'),
      ('a', 2, '{"zh_CN": "晚星日"}', 'approved'), ('b', 3, '{"zh_CN": "一星日"}', 'approved')`)
  // The comma and the open bracket would end or nest a condition in the filter if they were not
  // escaped.
  expect(await found('星, (月')).toEqual(['open'])
  expect(await found('()')).toEqual([])
  // Sorted by the Chinese name, 'b' comes before 'a', against the order of insertion and of the
  // artists.
  expect(await found('星日', 'zh_CN')).toEqual(['b', 'a'])
})
