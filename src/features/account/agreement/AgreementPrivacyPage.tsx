/*
 * Stores the consent when the user accepts the privacy policy, confirms it with a dialog and then
 * leaves the sign-up. A failure goes to the sign-in failure handling and the page stays open.
 */
import { useMutation } from '@tanstack/react-query'

import { formatDateTime, now } from '#/core/date-time'
import { useTexts } from '#/l10n'
import { resetSignUpNavigationStack, useOverlay } from '#/navigation'
import { showSimpleDialog } from '#/ui/dialogs'
import { errorMessageOf } from '#/ui/feedback/error-message'

import { showSignInFailure } from '../sign-in/sign-in-failure'
import { setAgreement } from './agreement'
import { AgreementPage } from './AgreementPage'

/** The last step of the sign-up: accepting the privacy policy stores the consent to both texts. */
export function AgreementPrivacyPage() {
  const t = useTexts()
  const { close } = useOverlay()

  async function finish() {
    // Cuts a time like "2030-01-02T03:04:05.678" after the seconds and shows "2030-01-02
    // 03:04:05". It is taken here, not read from the stored row.
    const time = formatDateTime(now()).slice(0, 19).replace('T', ' ')
    await showSimpleDialog({
      title: t.success,
      content: t.termsAccepted,
      contentWidget: <time className="typo-caption10SB whitespace-nowrap text-grey-500">{time}</time>,
    })
    resetSignUpNavigationStack()
    close()
  }

  const { mutate, isPending } = useMutation({
    mutationFn: setAgreement,
    // The promise is not returned, or the mutation would stay pending until the user closes the
    // dialog.
    onSuccess: () => void finish(),
    onError: (error) => void showSignInFailure(error, errorMessageOf(error)),
  })
  return (
    <AgreementPage
      text="privacy"
      title={t.consentToPersonalInformation}
      isSaving={isPending}
      onAccept={() => mutate()}
    />
  )
}
