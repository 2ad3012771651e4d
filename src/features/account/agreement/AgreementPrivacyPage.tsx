import { useMutation } from '@tanstack/react-query'

import { formatDateTime, now } from '#/core/date-time'
import { logger } from '#/core/logger'
import { texts, useTexts } from '#/l10n'
import { resetSignUpNavigationStack, useOverlay } from '#/navigation'
import { errorReporter } from '#/platform/error-reporter'
import { showSimpleDialog } from '#/ui/dialogs'

import { setAgreement } from './agreement'
import { AgreementPage } from './AgreementPage'

async function showFailure(error: Error): Promise<void> {
  logger.error('The agreement was not saved', error)
  void errorReporter.captureException(error)
  await showSimpleDialog({ title: texts().error, content: texts().operationFailed })
}

/** The second text: accepting it saves both and ends the sign-up. */
export function AgreementPrivacyPage() {
  const t = useTexts()
  const { close } = useOverlay()

  async function finish() {
    const time = formatDateTime(now()).slice(0, 19).replace('T', ' ')
    await showSimpleDialog({
      title: t.success,
      content: t.termsAccepted,
      contentWidget: <time className="typo-caption10SB text-grey-500">{time}</time>,
    })
    resetSignUpNavigationStack()
    close()
  }

  const { mutate, isPending } = useMutation({
    mutationFn: setAgreement,
    onSuccess: () => void finish(),
    onError: (error) => void showFailure(error),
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
