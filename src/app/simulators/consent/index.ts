/*
 * Opens the consent form as an overlay, loading its component on demand, and resolves to the
 * answer.
 */
import { overlay, show } from '#/navigation'

const consentForm = overlay<Record<never, never>, 'yes' | 'no'>('ConsentForm', () =>
  import('./ConsentForm').then((module) => module.ConsentForm),
)

/** Closing the form counts as "no". */
export const showConsentForm = async (): Promise<'yes' | 'no'> => (await show(consentForm())) ?? 'no'
