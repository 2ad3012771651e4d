import { AdMob, AdmobConsentStatus, type AdmobConsentInfo } from '@capacitor-community/admob'

import type { Consent, ConsentForm } from './consent-form'

const read = ({ status, isConsentFormAvailable = false, canRequestAds }: AdmobConsentInfo): Consent => ({
  isFormDue: isConsentFormAvailable && status === AdmobConsentStatus.REQUIRED,
  canRequestAds,
})

export const form: ConsentForm = {
  state: async () => read(await AdMob.requestConsentInfo()),
  show: async () => read(await AdMob.showConsentForm()),
  reset: () => AdMob.resetConsentInfo(),
}
