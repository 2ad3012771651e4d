/*
 * Implements the consent form with the AdMob plug-in and converts its answers to `Consent`.
 */
import { AdMob, AdmobConsentStatus, type AdmobConsentInfo } from '@capacitor-community/admob'

import type { Consent, ConsentForm } from './consent-form'

/**
 * The answer after showing the form may lack the availability, which then counts as false.
 */
const toConsent = ({ status, isConsentFormAvailable = false, canRequestAds }: AdmobConsentInfo): Consent => ({
  isFormDue: isConsentFormAvailable && status === AdmobConsentStatus.REQUIRED,
  canRequestAds,
})

export const form: ConsentForm = {
  state: async () => toConsent(await AdMob.requestConsentInfo()),
  show: async () => toConsent(await AdMob.showConsentForm()),
  reset: () => AdMob.resetConsentInfo(),
}
