import { devOption } from '#/platform/runtime'

import type { ConsentForm } from './consent-form'

/** What the person has said: "yes" or "no". */
const key = 'advertConsent'

/** "?consent" plays a phone in a country where people have to be asked. */
export const form: ConsentForm = {
  async state() {
    const isFormDue = devOption('consent') !== null && localStorage.getItem(key) === null
    return { isFormDue, canRequestAds: !isFormDue }
  },
  async show() {
    const { showConsentForm } = await import('#/app/simulators/consent')
    localStorage.setItem(key, await showConsentForm())
    return { isFormDue: false, canRequestAds: true }
  },
  reset: async () => localStorage.removeItem(key),
}
