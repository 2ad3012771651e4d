import { expect, test } from 'vitest'

import { openTestBackend, signInAs } from '#/backend/testing'

import { requestBoard } from './board-request'

const { world } = await openTestBackend()

test('a board of a name that is taken is not asked for, also where the backend would take it', async () => {
  await world.database.rows('drop trigger "ensure a unique name" on boards')
  await signInAs('poor@fans.test')
  const words = { description: '커버곡 이야기', message: '함께 이야기할 곳이 필요해요.' }
  expect(await requestBoard(1, { name: 'Songs that Harin covered', ...words })).toBe(false)
  expect(await requestBoard(1, { name: '노래 "하나", (둘)', ...words })).toBe(true)
})
