/*
 * Checks the pair built by `voteEvent` after it has passed through `eventParameters`, so missing
 * texts appear as 'undefined' and missing numbers are absent.
 */
import { expect, test } from 'vitest'

import { VoteItemModel, VoteModel } from '#/models/vote'

import { eventParameters } from './parameters'
import { voteEvent } from './vote-analytics'

test('the event contains the candy spent, with Korean names and dates', () => {
  // The blank Korean title falls back to 'Duet'. 16:00 UTC on the 28th is 01:00 on the 29th in
  // Korea, hence the end date 2026.12.29.
  const vote = VoteModel.fromJson({ id: 7, title: { ko: ' ', en: 'Duet' }, stop_at: '2026-12-28T16:00:00Z' })
  const artist_group = { id: 1, name: { ko: '루미나' } }
  const artist = { id: 1, name: { ko: '서하린', en: 'Seo Harin' }, artist_group }
  const voteItem = VoteItemModel.fromJson({ id: 701, vote_id: 7, artist })
  // The total is 4 + 3 = 7. Cotton candy at 0n adds neither a name nor a usage parameter.
  const event = voteEvent(vote, voteItem, { starCandy: 4n, bonusStarCandy: 3n, cottonCandy: 0n })
  expect(eventParameters(...event)).toEqual({
    virtual_currency_name: '스타캔디+보너스 스타캔디',
    vote_id: 'vote0007',
    vote_name: 'Duet',
    vote_reward: 'undefined',
    vote_start_date: 'undefined',
    vote_end_date: '2026.12.29',
    vote_artist_name: '서하린',
    vote_artist_group: '루미나',
    reward_amount: 7,
    star_candy_usage: 4,
    star_candy_bonus_usage: 3,
  })
})
