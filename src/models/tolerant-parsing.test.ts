/*
 * Checks what the models do with incomplete or malformed data. Some faults cost only the part
 * concerned: a bad image, reading or lucky number is dropped, and a bad location becomes null.
 * Others must make the whole parse fail, such as a like without a user id or a nested reply
 * without its id. The inputs hold little more than the required fields, so that the fault under
 * test is the only one.
 */
import { expect, it } from 'vitest'

import { artistBirthDate, ArtistModel } from '#/models/artist'
import { CommentModel, UserCommentLikeModel } from '#/models/comment'
import { FortuneModel } from '#/models/fortune'
import { GoonghapModel } from '#/models/goonghap'
import { UserNotification } from '#/models/notification'
import { ArticleModel } from '#/models/pic'
import { VoteAchieve } from '#/models/vote'
import { summarizeVoteItemRequests } from '#/models/vote-item-requests'

// Text that holds a JSON object is split by language, even after a leading space. A JSON list or
// broken JSON is shown as it stands in both languages, and a missing title or a number gives empty
// texts.
it.each([
  [undefined, { ko: '', en: '' }],
  [5, { ko: '', en: '' }],
  ['안녕', { ko: '안녕', en: '안녕' }],
  [' {"ko":"가","en":"a"}', { ko: '가', en: 'a' }],
  ['[1]', { ko: '[1]', en: '[1]' }],
  ['{oops', { ko: '{oops', en: '{oops' }],
])('parses a notification with the title %j', (title, shown) => {
  expect(UserNotification.fromJson({ id: 1, title }).title).toEqual(shown)
})

it('parses the results of a reading by language and skips invalid ones', () => {
  const artist = { id: 1, name: {} }
  const read = (i18n: unknown) =>
    GoonghapModel.fromJson({ user_id: 'u', artist, user_birth_date: '2000-01-01', i18n }).localizedResults
  const korean = { language: 'ko', score: 80, score_title: '최고', goonghap_summary: '', details: { style: null } }
  // The entry without a language and the null are dropped. Details whose only value is null become
  // null as a whole, and missing tips become an empty list.
  expect(read([korean, { score: 1 }, null])).toEqual({
    ko: { language: 'ko', score: 80, scoreTitle: '최고', goonghapSummary: '', details: null, tips: [] },
  })
  // The readings may also come as an object with the languages as keys.
  expect(Object.keys(read({ ko: korean, en: { score: 3 } }) ?? {})).toEqual(['ko'])
  // The result is null, not an empty object, when nothing can be read. In the last case a language
  // that is not text discards the valid Korean reading too, unlike a missing language above.
  for (const nothing of [null, [], {}, 'text', [korean, { language: 5 }]]) expect(read(nothing)).toBeNull()
})

it('accepts text or a number as the user id of a like', () => {
  const read = (user_id: unknown) => UserCommentLikeModel.fromJson({ id: 1, user_id, created_at: '2025-05-01' }).userId
  // The number stays a number and is not turned into text.
  expect([read('u'), read(7)]).toEqual(['u', 7])
  // The message names the key of the JSON, not the field `userId`.
  expect(() => read(null)).toThrow('"user_id"')
})

it('skips an invalid image of an article', () => {
  const titles = { title_ko: '겨울', title_en: 'Winter' }
  const article = { id: 1, ...titles, content: '', created_at: '2025-05-01' }
  // Image 2 has no titles and is dropped, while image 3 stays.
  const read = ArticleModel.fromJson({ ...article, article_image: [{ id: 2 }, { id: 3, ...titles }] })
  expect(read.articleImage?.map(({ id }) => id)).toEqual([3])
})

it('keeps a milestone whose reward has an invalid location', () => {
  const step = { id: 1, vote_id: 1, reward_id: 1, order: 1, amount: 100, vote: { id: 1, title: {} } }
  // The list is not a valid location, which must be an object by language.
  const prize = { id: 1, title: { ko: '광고' }, location: [] }
  expect(VoteAchieve.fromJson({ ...step, reward: prize }).reward).toMatchObject({ ...prize, location: null })
})

it('skips an invalid lucky number of a fortune', () => {
  const year = { id: 'f', year: 2026, artist_id: 1, artist: { id: 1, name: {} }, overall_luck: '', aspects: {} }
  const read = FortuneModel.fromJson({ ...year, monthly_fortunes: [], advice: [], lucky: { numbers: ['seven', 3] } })
  expect(read.lucky.numbers).toEqual([3])
})

it('parses replies of replies', () => {
  const at = '2025-05-01T00:00:00.000Z'
  const comment = (comment_id: string, children: unknown[]) => ({
    comment_id,
    likes: 0,
    replies: children.length,
    created_at: at,
    updated_at: at,
    children,
  })
  // Comment a has the replies b and d, and b has the reply c, so the tree is three levels deep.
  const tree = comment('a', [comment('b', [comment('c', [])]), comment('d', [])])
  const read = CommentModel.fromJson(tree)
  // Serialising may add keys that the input left out, so only the given ones are compared.
  expect(CommentModel.toJson(read)).toMatchObject(tree)
  // The two trees are parsed separately and share no objects, so this compares their contents.
  expect(CommentModel.equals(read, CommentModel.fromJson(tree))).toBe(true)
  // The invalid reply is on the third level, and its error must reach the top instead of the reply
  // being skipped.
  expect(() => CommentModel.fromJson(comment('a', [comment('b', [{}])]))).toThrow('"comment_id"')
})

it('returns the birth date from its column or from the three older columns', () => {
  const birthday = (row: object) => artistBirthDate(ArtistModel.fromJson({ id: 1, name: {}, ...row }))
  // `Date` counts months from 0 and gives milliseconds, hence the `- 1` and the `* 1000`. Local
  // time keeps the test independent of the time zone.
  const local = (year: number, month: number, day: number) => new Date(year, month - 1, day).getTime() * 1000
  expect(birthday({ birth_date: '1999-02-03', yy: 1995, mm: 9, dd: 1 })?.micros).toBe(local(1999, 2, 3))
  // Month 13 of 1995 rolls over to January 1996 and is not rejected.
  expect(birthday({ yy: 1995, mm: 13, dd: 1 })?.micros).toBe(local(1996, 1, 1))
  // All three older columns are needed, so without a day there is no date.
  expect(birthday({ yy: 1995, mm: 9 })).toBeNull()
})

it('adds up the requests for artists and skips invalid rows', () => {
  const row = (artist_id: unknown, artist_name: unknown, request_status: unknown, request_count: unknown) => ({
    artist_id,
    artist_name,
    request_status,
    request_count,
  })
  // Only the first three rows count, which gives 2 + 3 + 1 = 6. The others have a text id, a blank
  // status, a negative count or no row at all.
  const summary = summarizeVoteItemRequests([
    row(7, 'A', 'pending', 2),
    row(7, 'B', 'approved', 3),
    row(8, ' ', ' pending', 1),
    row('7', 'A', 'pending', 1),
    row(7, 'A', ' ', 1),
    row(7, 'A', 'pending', -1),
    null,
  ])
  // Artist 7 has 2 + 3 = 5 requests under two names: the counts by name stay apart, and the first
  // name, A, is kept for the id. The blank name of artist 8 is left out of both maps of names, but
  // its request still counts. The status keeps its leading space.
  expect(summary).toEqual({
    totalCount: 6,
    countsByArtistId: new Map([
      [7, 5],
      [8, 1],
    ]),
    countsByArtistName: new Map([
      ['A', 2],
      ['B', 3],
    ]),
    artistNamesById: new Map([[7, 'A']]),
    statusCountsByArtistId: new Map([
      [
        7,
        new Map([
          ['pending', 2],
          ['approved', 3],
        ]),
      ],
      [8, new Map([[' pending', 1]])],
    ]),
  })
})
