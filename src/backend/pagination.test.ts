/*
 * Follows one list through scrolling, `refetchAllPages` and a pull to refresh, on the shared
 * `queryClient`. The fake list has one row per page, numbered from 1, and never ends. `asked`
 * collects the cursors of the requests and is emptied before each step, so the steps depend on
 * their order.
 */
import { InfiniteQueryObserver } from '@tanstack/react-query'
import { expect, test } from 'vitest'

import { infiniteList, refetchAllPages } from './pagination'
import { queryClient } from './query-client'

test('pull to refresh fetches the first page only, other refetches all pages that the user has scrolled to', async () => {
  const asked: (number | null)[] = []
  const list = infiniteList(['numbers'], (after: number | null) => {
    asked.push(after)
    return { rows: [(after ?? 0) + 1], next: (after ?? 0) + 1 }
  })
  const observer = new InfiniteQueryObserver(queryClient, list)
  const leave = observer.subscribe(() => {})
  const shown = () => observer.getCurrentResult().data?.pages.flat()
  await expect.poll(shown).toEqual([1])
  await observer.fetchNextPage()
  await observer.fetchNextPage()

  // Three pages are loaded by now, reached by the cursors null, 1 and 2.
  asked.length = 0
  refetchAllPages(list)
  await expect.poll(() => asked).toEqual([null, 1, 2])
  expect(shown()).toEqual([1, 2, 3])

  const refetchOneMore = async () => {
    asked.length = 0
    refetchAllPages(list, 1)
    await expect.poll(() => queryClient.isFetching()).toBe(0)
    return asked.length
  }
  // The added page does not count until the user scrolls on.
  expect([await refetchOneMore(), await refetchOneMore()]).toEqual([4, 4])
  // The list held four pages, one of them unseen. Scrolling on loads a fifth and makes all five
  // count as seen, so one more gives 6.
  await observer.fetchNextPage()
  expect(await refetchOneMore()).toBe(6)

  asked.length = 0
  // Here `pages: 1` of the list applies, and the pages after the first are dropped.
  await observer.refetch()
  expect(asked).toEqual([null])
  expect(shown()).toEqual([1])
  leave()
})
