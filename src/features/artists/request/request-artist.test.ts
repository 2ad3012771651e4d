/*
 * Sends requests to a test backend and checks both the outcomes and what the query providers
 * return afterwards. The tests share the one backend that is opened at the top.
 */
import { expect, test } from 'vitest'

import { queryClient } from '#/backend'
import { openTestBackend, signInAs } from '#/backend/testing'

import { requestArtist } from './request-artist'
import { candidatesProvider, currentApplicationsProvider, ownRequestsProvider } from './vote-requests'

const { world, network } = await openTestBackend()

test('finds a request after a lost response, and does not count cancelled ones', async () => {
  const users = 'select id from user_profiles order by id limit 4'
  // `limit 4` picks four users, so artist 32 gets four cancelled requests and artist 33 four in
  // progress. That is why 33 leads the list below with 4, and 32 is missing from it.
  await world.database.rows(`
    insert into vote_item_request_users (vote_id, artist_id, user_id, status)
      select 1, 32, id, 'cancelled' from (${users}) one union all select 1, 33, id, 'In-Progress' from (${users}) one`)
  await signInAs('rich@fans.test')
  network.losesAnswerOf = 'artist-request-add'
  expect(await requestArtist(1, 30)).toBe('requested')
  delete network.losesAnswerOf
  expect(await requestArtist(1, 30)).toBe('alreadyRequested')
  expect((await queryClient.fetchQuery(ownRequestsProvider(1))).get(30)).toBe('pending')
  const applications = await queryClient.fetchQuery(currentApplicationsProvider(1))
  expect(applications.map(({ artist, pending, approved }) => [artist.id, pending, approved])).toEqual([
    [33, 4, 0],
    [30, 3, 0],
    [31, 0, 1],
  ])
})

test('lists the artists that are candidates already', async () => {
  expect(await queryClient.fetchQuery(candidatesProvider(1))).toContain(1)
})
