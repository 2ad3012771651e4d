/*
 * Checks which names of a candidate the search reads, with one solo artist in a group and one
 * group entered under artist id 0.
 */
import { expect, it } from 'vitest'

import { VoteItemModel } from '#/models/vote'

import { matchesVoteItemQuery } from './find-candidate'

it('finds a candidate by artist, group and initials, but not by the name of the placeholder artist 0', () => {
  const group = { id: 5, name: { ko: '새벽정원', en: 'Dawn Garden' } }
  const artist = { id: 8, name: { ko: '한이솔', en: 'Han Isol' }, artist_group: group }
  const singer = VoteItemModel.fromJson({ id: 1, vote_id: 1, artist })
  // `artistOf` returns null for id 0, so '없음' is not searched and this item matches by its own
  // `artist_group` alone.
  const team = VoteItemModel.fromJson({
    id: 2,
    vote_id: 1,
    artist: { id: 0, name: { ko: '없음' } },
    artist_group: group,
  })
  const found = (query: string) =>
    [singer, team].filter((item) => matchesVoteItemQuery(item, query)).map(({ id }) => id)
  expect(found('ㅎㅇㅅ')).toEqual([1])
  expect(found('isol')).toEqual([1])
  expect(found('ㅅㅂ')).toEqual([1, 2])
  expect(found('garden')).toEqual([1, 2])
  expect(found('없음')).toEqual([])
})
