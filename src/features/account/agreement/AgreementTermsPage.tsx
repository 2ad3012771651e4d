/*
 * Accepting the terms stores nothing yet: it leads on to the privacy page, which saves both
 * consents.
 */
import { useTexts } from '#/l10n'
import { agreementPrivacyPage, pushSignUpPage } from '#/navigation'

import { AgreementPage } from './AgreementPage'

export function AgreementTermsPage() {
  const t = useTexts()
  return (
    <AgreementPage text="terms" title={t.acceptTermsOfUse} onAccept={() => pushSignUpPage(agreementPrivacyPage())} />
  )
}
