/*
 * Drives the debounce with fake timers, so its pauses take no real time, and compares the list of
 * queries that the listener received.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

import { searchDebounce } from './search-debounce'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

function typing() {
  const reported: string[] = []
  const search = searchDebounce()
  search.listen((query) => reported.push(query))
  return { reported, search }
}

test('reports the last query when the typing pauses', () => {
  const { reported, search } = typing()
  for (const query of ['s', 'se', 'seo']) {
    search.change(query, 300)
    // 200 ms is shorter than the pause of 300 ms, so each change replaces the timer before it
    // fires. After the last one, 100 ms are still to go.
    vi.advanceTimersByTime(200)
  }
  expect(reported).toEqual([])
  vi.advanceTimersByTime(100)
  expect(reported).toEqual(['seo'])
})

test('submit reports a pending query immediately, and only once', () => {
  const { reported, search } = typing()
  search.change('seo', 300)
  search.submit()
  search.submit()
  // Fires a timer that is still running, which would add a second report.
  vi.runAllTimers()
  expect(reported).toEqual(['seo'])
})

test('clear drops a pending query and reports an empty one, cancel only drops it', () => {
  const { reported, search } = typing()
  search.change('seo', 300)
  search.clear()
  search.change('do', 300)
  search.cancel()
  vi.runAllTimers()
  expect(reported).toEqual([''])
})
