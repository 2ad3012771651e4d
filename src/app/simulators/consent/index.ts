import { overlay, show } from '#/navigation'

const consentForm = overlay<Record<never, never>, 'yes' | 'no'>('ConsentForm', () =>
  import('./ConsentForm').then((module) => module.ConsentForm),
)

/** Answers what the person says; to close it is to refuse. */
export const showConsentForm = async (): Promise<'yes' | 'no'> => (await show(consentForm())) ?? 'no'
