import { devOption } from '#/platform/runtime'

import type { ConsentForm } from './consent-form'

/** Stores the user's choice, "yes" or "no". */
const key = 'advertConsent'

/** "?consent" in the URL simulates a country where consent is required. */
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
