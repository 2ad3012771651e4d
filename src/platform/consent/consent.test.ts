import { expect, test, vi } from 'vitest'

import { consentService } from '.'
import type { Consent } from './consent-form'

test('the form shows once, where it is due; until adverts are allowed, the next one asks anew', async () => {
  vi.useFakeTimers()
  const answers: Array<(consent: Consent) => void> = []
  let state = () => new Promise<Consent>(() => {})
  const service = consentService(async () => ({
    state: () => state(),
    show: () => new Promise((resolve) => answers.push(resolve)),
    reset: async () => undefined,
  }))
  const silent = service.canRequestAds()
  await vi.advanceTimersByTimeAsync(5_000)
  expect(await silent).toBe(false)
  // Somebody has to be asked, but the form for that has not come.
  state = async () => ({ isFormDue: false, canRequestAds: false })
  expect(await service.canRequestAds()).toBe(false)

  state = async () => ({ isFormDue: true, canRequestAds: false })
  const waiting = [service.canRequestAds(), service.canRequestAds()]
  await vi.advanceTimersByTimeAsync(60_000)
  expect(answers).toHaveLength(1)

  const reset = service.resetAndReinitialize()
  expect(await service.resetAndReinitialize()).toBe('inProgress')
  await vi.waitUntil(() => answers.length === 2)
  for (const answer of answers) answer({ isFormDue: false, canRequestAds: true })
  expect([await reset, ...(await Promise.all(waiting)), await service.canRequestAds()]).toEqual([
    'success',
    true,
    true,
    true,
  ])
  expect(answers).toHaveLength(2)
  vi.useRealTimers()
})
