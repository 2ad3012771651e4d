/*
 * Tests the parts of the start that share running work: the stages that run once, and the
 * connection checks. Fake timers replace the real ones, so the ten-second timeout passes at once.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

import { connectionChecks } from './connection-checks'
import { retryableStages } from './stage'

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

test('a stage runs once, is shared by concurrent calls, and runs again only after a failure', async () => {
  const stage = retryableStages()
  const calls: string[] = []
  const body = (name: string) => () => void calls.push(name)
  await Promise.all([stage('good', body('good')), stage('good', body('good'))])
  await stage('good', body('good'))
  const broken = () => {
    calls.push('bad')
    throw new Error('no network')
  }
  await expect(stage('bad', broken)).rejects.toThrow('no network')
  await stage('bad', body('bad'))
  // Three calls of "good" ran its body once. "bad" appears twice, because its failure removed the
  // stored attempt and the next call ran the new body.
  expect(calls).toEqual(['good', 'bad', 'bad'])
})

test('offline the results of the other checks are ignored', async () => {
  const published: unknown[] = []
  // This rejection must neither reach the caller nor stay unhandled when the phone is offline.
  const fail = () => Promise.reject(new Error('no network'))
  const operations = { checkOnline: async () => false, checkUpdate: fail, checkBan: async () => true }
  await connectionChecks(operations, (result) => published.push(result))()
  expect(published).toEqual([{ hasNetwork: false, updateInfo: null, isBanned: false }])
})

test('the result of the connection checks is published once, and never after a timeout', async () => {
  const updateInfo = {
    status: 'upToDate',
    currentVersion: '1',
    latestVersion: '1',
    forceVersion: '1',
    url: '',
  } as const
  // Holds the resolver of each run's online check, so that the test decides when each run gets its
  // answer.
  const online: ((isOnline: boolean) => void)[] = []
  const published: unknown[] = []
  const check = connectionChecks(
    {
      checkOnline: () => new Promise((resolve) => online.push(resolve)),
      checkUpdate: async () => updateInfo,
      checkBan: async () => true,
    },
    (result) => published.push(result),
  )
  // The expectation is attached before the clock moves, so that the rejection has a handler when
  // it comes. Both calls share one run, which adds a single resolver.
  const first = expect(Promise.all([check(), check()])).rejects.toThrow('Startup connection checks timed out')
  await vi.advanceTimersByTimeAsync(10_000)
  await first

  const second = check()
  // The late answer to the run that timed out. If it were still published, a result with
  // `hasNetwork: false` would come before the expected one.
  online[0]?.(false)
  online[1]?.(true)
  await second
  expect(published).toEqual([{ hasNetwork: true, updateInfo, isBanned: true }])
})
