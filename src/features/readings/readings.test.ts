import { expect, test } from 'vitest'

import { query } from '#/backend'
import { openTestBackend, signInAs } from '#/backend/testing'
import { ArtistModel } from '#/models/artist'

import { createReading } from './input/create-reading'
import { reloadReading, dayOf } from './readings'
import { openReading } from './result/open-reading'

const { network } = await openTestBackend()

const candy = async () =>
  Number((await query((db) => db.from('user_profiles').select('star_candy').single())).star_candy)

test('a reading is worked out by itself, keeps its day, and is paid once, also when the answer is lost', async () => {
  await signInAs('rich@fans.test')
  const artist = ArtistModel.fromJson(
    await query((db) => db.from('artist').select('*').not('birth_date', 'is', null).limit(1).single()),
  )
  const { id } = await createReading(artist, { day: '1999-11-02', slot: '10', gender: 'female' })
  await expect.poll(async () => (await reloadReading(id))?.status, { timeout: 5_000 }).toBe('completed')
  const reading = await reloadReading(id)
  expect([reading && dayOf(reading.birthDate), reading?.isPaid]).toEqual(['1999-11-02', false])

  const before = await candy()
  network.losesAnswerOf = 'goonghap'
  expect(await openReading(id)).toBe('error')
  network.losesAnswerOf = 'open-goonghap'
  expect(await openReading(id)).toBe('success')
  delete network.losesAnswerOf
  expect(await openReading(id)).toBe('alreadyPaid')
  expect(before - (await candy())).toBe(100)
})
