/*
 * Drives the consent service with a fake form whose state the test replaces step by step. Each
 * opened form leaves its resolver in `openForms`, so the test decides when the user closes it.
 */
import { expect, test, vi } from 'vitest'

import { consentService } from '.'
import type { Consent } from './consent-form'

test('the form is shown once if it is due, and the consent is requested again until ads are allowed', async () => {
  vi.useFakeTimers()
  const openForms: Array<(consent: Consent) => void> = []
  let state = () => new Promise<Consent>(() => {})
  const service = consentService(async () => ({
    state: () => state(),
    show: () => new Promise((resolve) => openForms.push(resolve)),
    reset: async () => undefined,
  }))
  const timedOut = service.canRequestAds()
  await vi.advanceTimersByTimeAsync(5_000)
  expect(await timedOut).toBe(false)
  // Consent is required, but the form is not available.
  state = async () => ({ isFormDue: false, canRequestAds: false })
  // The timed-out request was dropped, so this call fetches the new state.
  expect(await service.canRequestAds()).toBe(false)

  state = async () => ({ isFormDue: true, canRequestAds: false })
  const waiting = [service.canRequestAds(), service.canRequestAds()]
  await vi.advanceTimersByTimeAsync(60_000)
  expect(openForms).toHaveLength(1)

  const reset = service.resetAndReinitialize()
  expect(await service.resetAndReinitialize()).toBe('inProgress')
  await vi.waitUntil(() => openForms.length === 2)
  // The waiting calls still hang on the first form, while the reset has opened a second, so both
  // must be closed.
  for (const closeForm of openForms) closeForm({ isFormDue: false, canRequestAds: true })
  expect([await reset, ...(await Promise.all(waiting)), await service.canRequestAds()]).toEqual([
    'success',
    true,
    true,
    true,
  ])
  // The last call reused the allowed request and opened no form.
  expect(openForms).toHaveLength(2)
  vi.useRealTimers()
})
