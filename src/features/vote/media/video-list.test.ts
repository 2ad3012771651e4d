/*
 * Reads the video list to its end on a test backend and compares it with the rows in the database.
 */
import { QueryClient } from '@tanstack/react-query'
import { expect, it } from 'vitest'

import { openTestBackend } from '#/backend/testing'

import { mediaListProvider } from './video-list'

const { world } = await openTestBackend()

it('lists every video once, the latest first, without deleted ones', async () => {
  const { pages } = await new QueryClient().fetchInfiniteQuery({ ...mediaListProvider, pages: 10 })
  const there = await world.database.rows<{ id: string }>(
    'select id from media where deleted_at is null order by id desc',
  )
  // At ten videos a page, three pages cross at least two page borders.
  expect(pages.length).toBeGreaterThan(2)
  expect(pages.flatMap(({ rows }) => rows.map(({ id }) => id))).toEqual(there.map(({ id }) => Number(id)))
})
