import { expect, test } from 'vitest'

import { fakePhone } from '../testing'

const phone = { status: 'REQUIRED', isConsentFormAvailable: true, questions: 0 }

fakePhone('ios', {
  AdMob: {
    requestConsentInfo: () => ({ ...phone, canRequestAds: phone.status !== 'REQUIRED' }),
    // Says no more whether there is a form.
    showConsentForm: () => ({ status: (phone.status = 'OBTAINED'), canRequestAds: true }),
    requestTrackingAuthorization() {
      phone.questions++
    },
  },
})
const { form } = await import('./phone')

test('the form is due until the person has answered, and an iPhone has a question of its own', async () => {
  expect(await form.state()).toEqual({ isFormDue: true, canRequestAds: false })
  expect(await form.show()).toEqual({ isFormDue: false, canRequestAds: true })
  expect(await form.state()).toEqual({ isFormDue: false, canRequestAds: true })
  await form.askPhone()
  expect(phone.questions).toBe(1)
})
