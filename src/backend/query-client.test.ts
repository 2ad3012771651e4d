/*
 * Checks the development log of the shared query client and how soon it notifies observers of a
 * mutation.
 */
import { MutationObserver } from '@tanstack/react-query'
import { expect, test, vi } from 'vitest'

import { queryClient } from './query-client'

test('logs changes of cached data, except strings and booleans', () => {
  const debug = vi.spyOn(console, 'debug')
  // Of 1, 1, 2 just the last is logged: the first has no earlier value, the second equals it.
  // `localeProvider` is left out by its name.
  const changes: Record<string, readonly unknown[]> = {
    votes: [1, 1, 2],
    name: ['a', 'b'],
    isOpen: [true, false],
    localeProvider: [{ code: 'ko' }, { code: 'en' }],
  }
  for (const [key, values] of Object.entries(changes))
    for (const value of values) queryClient.setQueryData([key], value)
  expect(debug.mock.calls).toEqual([
    ['votes was', 1],
    ['votes is', 2],
  ])
})

test('a mutation is pending before a second tap can be handled', async () => {
  const sending = new MutationObserver(queryClient, { mutationFn: () => new Promise(() => {}) })
  const states: string[] = []
  sending.subscribe(({ status }) => states.push(status))
  void sending.mutate()
  // Notifications run in a microtask, so one turn is enough; a timer would not have fired yet.
  await Promise.resolve()
  expect(states).toEqual(['pending'])
})
