/*
 * Checks that `requestBoard` finds a taken name by its own lookup, and that a free name with
 * special characters gets through.
 */
import { expect, test } from 'vitest'

import { openTestBackend, signInAs } from '#/backend/testing'

import { requestBoard } from './board-request'

const { world } = await openTestBackend()

test('a board with a taken name is not requested, even if the backend does not check the name', async () => {
  await world.database.rows('drop trigger "ensure a unique name" on boards')
  await signInAs('poor@fans.test')
  const others = { description: '커버곡 이야기', message: '함께 이야기할 곳이 필요해요.' }
  expect(await requestBoard(1, { name: 'Songs that Harin covered', ...others })).toBe(false)
  // Quotes, commas and brackets have a meaning in an `or` filter, so this name works only if it is
  // quoted there.
  expect(await requestBoard(1, { name: '노래 "하나", (둘)', ...others })).toBe(true)
})
