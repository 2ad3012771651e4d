/*
 * Shows a finished photo and saves it to the phone's gallery on request. `url` is only for
 * display, while `photo` holds the data that is saved. Success closes the dialog, whereas a
 * failure leaves it open, so that the user can try again with the same photo.
 */
import { useMutation } from '@tanstack/react-query'

import { now } from '#/core/date-time'
import { useTexts } from '#/l10n'
import { useOverlay } from '#/navigation'
import { errorReporter } from '#/platform/error-reporter'
import { saveToGallery } from '#/platform/share'
import { QuorviActionButton } from '#/ui/controls/ActionButton'
import { LargePopupWidget } from '#/ui/dialogs/LargePopupWidget'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'
import { SaveIcon } from '#/ui/icons'

import type { TakenPhoto } from './photo-dialog'

export function PhotoDialog({ photo, url }: TakenPhoto) {
  const t = useTexts()
  const { close } = useOverlay()
  // The name counts whole milliseconds: 1,234,567 microseconds give `captured_image_1234`.
  const { mutate, isPending } = useMutation({
    // A unique name, because the phone overwrites a file with the same one.
    mutationFn: () => saveToGallery(photo, `captured_image_${Math.trunc(now().micros / 1000)}`),
    // Closes only now, because the photo would otherwise be out of reach after a failure.
    onSuccess() {
      SnackbarUtil.showInfoSnackbar(t.imageSaved)
      close()
    },
    // The error itself goes to the reporter, and the user gets a translated message.
    onError(error) {
      void errorReporter.captureException(error)
      SnackbarUtil.showErrorSnackbar(t.saveImageFailed)
    },
  })
  return (
    <LargePopupWidget
      label={t.photoReady}
      closeButtonPlacement="bottom"
      className="flex flex-col items-center rounded-40 bg-white px-24 pt-16 pb-24"
    >
      <h2 className="mb-12 text-center text-18 font-bold">{t.photoReady}</h2>
      <img src={url} alt={t.picture} className="max-h-408 max-w-264 rounded-20" />
      <QuorviActionButton
        label={t.saveToGallery}
        icon={<SaveIcon />}
        isLoading={isPending}
        onPressed={() => mutate()}
        className="mt-16 w-264"
      />
    </LargePopupWidget>
  )
}
