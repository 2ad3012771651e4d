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

test('a burst of typing is reported once, when it pauses', () => {
  const { reported, search } = typing()
  for (const query of ['s', 'se', 'seo']) {
    search.change(query, 300)
    vi.advanceTimersByTime(200)
  }
  expect(reported).toEqual([])
  vi.advanceTimersByTime(100)
  expect(reported).toEqual(['seo'])
})

test('a submit reports what waits, and nothing twice', () => {
  const { reported, search } = typing()
  search.change('seo', 300)
  search.submit()
  search.submit()
  vi.runAllTimers()
  expect(reported).toEqual(['seo'])
})

test('clearing reports at once and drops what waits; leaving drops it silently', () => {
  const { reported, search } = typing()
  search.change('seo', 300)
  search.clear()
  search.change('do', 300)
  search.cancel()
  vi.runAllTimers()
  expect(reported).toEqual([''])
})
