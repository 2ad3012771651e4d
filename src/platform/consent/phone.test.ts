/*
 * Checks the mapping of AdMob's consent data with a fake plug-in. Showing the form changes the
 * shared `phone.status`, which the next call of `state` then reports.
 */
import { expect, test } from 'vitest'

import { fakePhone } from '../testing'

const phone = { status: 'REQUIRED', isConsentFormAvailable: true }

fakePhone('ios', {
  AdMob: {
    requestConsentInfo: () => ({ ...phone, canRequestAds: phone.status !== 'REQUIRED' }),
    // The response lacks `isConsentFormAvailable`.
    showConsentForm: () => ({ status: (phone.status = 'OBTAINED'), canRequestAds: true }),
  },
})
const { form } = await import('./phone')

// The steps build on each other: only `show` turns REQUIRED into OBTAINED.
test('the form is due until the user has closed it', async () => {
  expect(await form.state()).toEqual({ isFormDue: true, canRequestAds: false })
  expect(await form.show()).toEqual({ isFormDue: false, canRequestAds: true })
  expect(await form.state()).toEqual({ isFormDue: false, canRequestAds: true })
})
