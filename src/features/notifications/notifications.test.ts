/*
 * Tests the inbox, its read marks, its links and the popups against a test backend with a real
 * query client. Observers stand in for mounted screens, and rows are written straight into the
 * database to imitate new notifications. The tests share one database, so rows inserted by one can
 * be seen by later ones, while the session and the query cache are reset before each. The tables
 * at the end check the pure functions.
 */
import { InfiniteQueryObserver, QueryObserver } from '@tanstack/react-query'
import { beforeEach, expect, it, test } from 'vitest'

import { queryClient } from '#/backend'
import { signOut } from '#/backend/session'
import { openTestBackend, signInAs } from '#/backend/testing'
import { inboxKey, UserNotification } from '#/models/notification'

import { inboxProvider, isForReader, refreshInbox } from './inbox/inbox'
import { splitTitle } from './inbox/NotificationRow'
import { linkOf } from './inbox/open-notification'
import { markAllRead, markRead, readMarksProvider } from './inbox/read-marks'
import { activePopups } from './popups/popups'
import { unreadNotificationsCountProvider } from './unread-count'

const { world, network } = await openTestBackend()

/** Subscribes to the list like a screen. */
async function openInbox(userId: string | null) {
  const inbox = new InfiniteQueryObserver(queryClient, inboxProvider(userId))
  // An observer fetches only while it has a subscriber. The subscription also makes the query
  // active, without which refreshInbox would not refetch the list.
  inbox.subscribe(() => {})
  await expect.poll(() => inbox.getCurrentResult().isSuccess).toBe(true)
  const entries = () => inbox.getCurrentResult().data?.pages.flat() ?? []
  return { inbox, entries }
}

beforeEach(async () => {
  // Restored first, because a test that fails while the network is cut would leave it so for the
  // next one.
  network.isCut = false
  await signOut()
  queryClient.clear()
})

test('the inbox merges both sources without duplicates, the newest first, while new notifications arrive', async () => {
  const userId = await signInAs('longtime@fans.test')
  const { inbox, entries } = await openInbox(userId)
  // The 46 entries fill pages of 20, 20 and 6, so this loop runs at least twice. Each round first
  // fails to fetch a page, then adds a newer row and fetches again.
  while (inbox.getCurrentResult().hasNextPage) {
    network.isCut = true
    await inbox.fetchNextPage()
    network.isCut = false
    await world.database.rows(`insert into user_notifications (user_id, title) values ($1, '"new"')`, [userId])
    // The failed attempt has kept the loaded pages, so this continues from the same cursors. The
    // row just inserted is newer than them and neither shifts the page nor appears in it.
    await inbox.fetchNextPage()
  }
  const times = entries().map(({ notification }) => notification.createdAt!)
  // The set finds duplicates by key, and the length below finds them by count.
  expect(new Set(entries().map(inboxKey)).size).toBe(46)
  expect(entries()).toHaveLength(46)
  // Sorts a copy, because sort would otherwise reorder the very array that is being checked.
  expect(times).toEqual([...times].sort().reverse())
})

test('a refresh shows a new notification in an open inbox', async () => {
  const userId = await signInAs('rich@fans.test')
  const { entries } = await openInbox(userId)
  await world.database.rows(`insert into user_notifications (user_id, title) values ($1, '"just now"')`, [userId])
  refreshInbox()
  await expect.poll(() => entries()[0]?.notification.title).toMatchObject({ ko: 'just now' })
})

test('a notification with invalid data is listed without a link', async () => {
  // The data are a JSON object encoded once more as a string, a plain text and an array. The dates
  // in the future put the three rows at the top of the list in this order.
  await world.database.rows(`
    insert into broadcast_notifications (type, data, created_at) values
      ('vote', '"{\\"vote_id\\": 12}"', '2030-01-03'), ('vote', '"text"', '2030-01-02'), ('vote', '[1]', '2030-01-01')`)
  const { entries } = await openInbox(null)
  const links = entries().map(({ notification }) => linkOf(notification))
  expect(links.slice(0, 3)).toEqual(['vote/detail/12', null, null])
  expect(links.length).toBeGreaterThan(3)
  await world.database.rows(`delete from broadcast_notifications where created_at > '2030-01-01'`)
})

test('invalid popups and popups without content are skipped', async () => {
  // The second title is a plain string instead of texts by language, and the third popup has only
  // an empty text. Deleting the other popups first makes the exact comparison below possible.
  await world.database.rows(`
    delete from popup;
    insert into popup (title, content, start_at) values
      ('{"ko": "새 소식", "en": null}', '{}', '2020-01-01'), ('"text"', '{}', '2020-01-01'), ('{}', '{"ko": ""}', '2020-01-01')`)
  expect((await activePopups()).map(({ title }) => title.ko)).toEqual(['새 소식'])
})

test('the phone stores which broadcasts each user has read, the backend stores the other notifications', async () => {
  const guest = await openInbox(null)
  const [first, second] = guest.entries()
  // Both run at once, so the second change of the stored list must not overwrite the first.
  await Promise.all([markRead(first!), markRead(second!)])
  // Without this the query could answer from the marks that markRead has put into the cache, and
  // the test would not prove that the phone has stored them.
  queryClient.clear()
  expect(await queryClient.fetchQuery(readMarksProvider(null))).toEqual(new Set([inboxKey(first!), inboxKey(second!)]))

  const userId = await signInAs('longtime@fans.test')
  // The marks are stored per user, so those of the guest do not carry over.
  expect(await queryClient.fetchQuery(readMarksProvider(userId))).toEqual(new Set())
  const count = new QueryObserver(queryClient, unreadNotificationsCountProvider(userId))
  count.subscribe(() => {})
  // More than 20 unread notifications exceed one page. Since only the first page is loaded below,
  // a count of 0 shows that markAllRead also reaches those not fetched yet.
  await expect.poll(() => count.getCurrentResult().data).toBeGreaterThan(20)
  const { entries } = await openInbox(userId)
  await markAllRead(entries())
  await expect.poll(() => count.getCurrentResult().data).toBe(0)
  const marks = await queryClient.fetchQuery(readMarksProvider(userId))
  expect(entries().filter((entry) => !marks.has(inboxKey(entry)))).toEqual([])
})

// The cases cover the fallback from the type's own key to "id", an id that needs encoding, the
// type's key winning over "id" (5, not 7), a type without a link, and missing data.
it.each([
  ['vote', { id: '12' }, 'vote/detail/12'],
  ['post', { post_id: 'a/b' }, 'post/a%2Fb'],
  ['answer_created', { question_id: 5, id: 7 }, 'qna/5'],
  ['notice', { id: 1 }, null],
  ['vote', null, null],
])('a notification of the type %s with the data %o links to %s', (type, data, link) => {
  expect(linkOf(UserNotification.fromJson({ id: 1, type, data }))).toBe(link)
})

it.each([
  ['🙏🏻 감사합니다', '🙏🏻'],
  ['🇰🇷 감사합니다', '🇰🇷'],
  ['👨‍👩‍👧 감사합니다', '👨‍👩‍👧'],
  ['❤️‍🔥 감사합니다', '❤️‍🔥'],
  ['감사합니다 ☀️', '☀️'],
  ['감사합니다', undefined],
])('the emoji of "%s" is separated as a whole', (title, emoji) => {
  // toEqual ignores properties that are undefined, so the last case also matches a result without
  // the emoji key.
  expect(splitTitle(title)).toEqual({ emoji, words: '감사합니다' })
})

// A Japanese title alone does not count for a Korean reader, but a link or a Korean body does.
// Personal notifications are listed even without a text.
it.each([
  ['broadcast', { title: { ja: 'お知らせ' } }, false],
  ['broadcast', { title: { ja: 'お知らせ' }, type: 'vote', data: { id: 3 } }, true],
  ['broadcast', { title: {}, body: { ko: '소식' } }, true],
  ['personal', { title: {} }, true],
] as const)('in Korean, %s %o is listed: %s', (source, row, isListed) => {
  expect(isForReader({ source, notification: UserNotification.fromJson({ id: 1, ...row }) })).toBe(isListed)
})
