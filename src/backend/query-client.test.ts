import { MutationObserver } from '@tanstack/react-query'
import { expect, test, vi } from 'vitest'

import { queryClient } from './query-client'

test('developers see what a kept value was and is, but no texts and flags', () => {
  const debug = vi.spyOn(console, 'debug')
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

test('a screen knows that something is being sent before a second tap can come, however busy the phone', async () => {
  const sending = new MutationObserver(queryClient, { mutationFn: () => new Promise(() => {}) })
  const states: string[] = []
  sending.subscribe(({ status }) => states.push(status))
  void sending.mutate()
  await Promise.resolve()
  expect(states).toEqual(['pending'])
})
