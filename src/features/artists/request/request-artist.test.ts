import { expect, test } from 'vitest'

import { queryClient } from '#/backend'
import { openTestBackend, signInAs } from '#/backend/testing'

import { requestArtist } from './request-artist'
import { currentApplicationsProvider, ownRequestsProvider } from './vote-requests'

const { network } = await openTestBackend()

test('a request whose answer was lost is not made twice', async () => {
  await signInAs('rich@fans.test')
  network.losesAnswerOf = 'artist-request-add'
  expect(await requestArtist(1, 30)).toBe('failed')
  delete network.losesAnswerOf
  expect(await requestArtist(1, 30)).toBe('alreadyRequested')
  expect(await queryClient.fetchQuery(ownRequestsProvider(1))).toEqual(new Map([[30, 'pending']]))
  const applications = await queryClient.fetchQuery(currentApplicationsProvider(1))
  expect(applications.map(({ artist, pending, approved }) => [artist.id, pending, approved])).toEqual([
    [30, 3, 0],
    [31, 0, 1],
  ])
})
