/*
 * Guards the format of data kept on phones. Importing the feature modules makes them create their
 * stored lists, and a mock records the key and parser of each. The test then feeds every parser an
 * entry as installed apps have stored it. Forms that are not among these lists are parsed directly
 * at the end.
 */
import { expect, test, vi } from 'vitest'

import type { Field } from '#/core/record'
import { BoardRequestValues } from '#/features/community/boards/request/board-request'
import { CommentValues } from '#/features/community/comments/comment-values'
import '#/features/community/search/search-history'
import { PostValues } from '#/features/community/write/post-values'
import '#/features/community/write/use-save-post'
import '#/features/free-candy/shortform/view-reports'
import { readMarksProvider } from '#/features/notifications/inbox/read-marks'
import '#/features/notifications/push/registration'
import '#/features/store/purchases/ledger'
import { inquiryForm } from '#/features/support/inquiry-drafts'
import '#/features/vote/voting/casting/pending-votes'
import '#/features/vote/voting/casting/request-ids'

/**
 * Vitest moves `vi.mock` above the imports, and the lists are created while those load, so the map
 * has to be hoisted to exist by then.
 */
const lists = vi.hoisted(() => new Map<string, Field<unknown>>())
vi.mock('#/platform/preferences/stored-list', () => ({
  storedList(key: string, entry: Field<unknown>) {
    lists.set(key, entry)
    return { read: async () => [] }
  },
}))

// Never adapt an entry to a new version: installed apps have stored exactly these.
test('an update can read what installed apps have stored', async () => {
  // Called only so that the list of the read marks is recorded too; the result is not used.
  await readMarksProvider(null).queryFn!({} as never)
  // Types matter as much as names here: `amount` is a string in one entry and a number in another.
  const stored: Record<string, unknown> = {
    unanswered_votes: { user_id: 'u', vote_item_id: 105, amount: '30', request_id: 'r' },
    unsettled_votes: { user_id: 'u', vote_item_id: 301, amount: 20, sent_at: 1_798_000_000_000_000 },
    watched_films: { id: 'f', owner: 'u', view_token: 't' },
    purchases: {
      ...{ user: 'u', product: 'star100', receipt: 'r', order_id: null, state: 'paid', since: 1_798_000_000_000 },
      ...{ is_awaited: true, is_event_promised: false, currency: 'KRW', send_at: 0, failed_requests: 1 },
    },
    receipt_queue_v1: { client_trace_id: 'android-1', receipt: 'r', productId: 'star100', user_id: 'u' },
    awaited_candy: { user_id: 'u', product: 'STAR100', since: 1, told: 'unheard', is_event_promised: false },
    seen_candy: 'r',
    search_history: '일기',
    saved_posts: 'p',
    push_token_holder: { token: 't', user_id: 'u' },
    'broadcast_notification_reads_v1.Z3Vlc3Q=': 7,
  }
  // Fails in both directions: for a new list without a sample here, and for a stored key that was
  // renamed or dropped. Sorted, because the order of creation depends on the imports.
  expect([...lists.keys()].toSorted()).toEqual(Object.keys(stored).toSorted())
  // The key is passed as the message, so that a failure names its entry.
  for (const [key, entry] of Object.entries(stored)) expect(() => lists.get(key)!.fromJson(entry), key).not.toThrow()

  const [, inquiry] = inquiryForm
  const paragraph = { type: 'paragraph', content: [{ type: 'text', text: '첫눈' }] }
  expect(PostValues.fromJson({ post_id: 'p', title: 't', text: { type: 'doc', content: [paragraph] } }).title).toBe('t')
  expect(CommentValues.fromJson({ comment_id: 'c', text: 't', target: null }).text).toBe('t')
  expect(BoardRequestValues.fromJson({ name: 'n', description: 'd', message: 'm' }).name).toBe('n')
  expect(inquiry.fromJson({ category_code: null, title: 't', content: 'c' }).title).toBe('t')
})
