/*
 * Shows the profile picture with a camera button to change it. The button runs one mutation that
 * covers choosing, cropping, uploading and storing, and its outcome is told in a snackbar. The
 * component keeps no copy of the picture: a new one arrives through the avatarUrl prop.
 */
import { useMutation } from '@tanstack/react-query'

import { logger } from '#/core/logger'
import { isLoggedIn } from '#/features/account'
import { useTexts } from '#/l10n'
import { errorReporter } from '#/platform/error-reporter'
import { errorMessageOf } from '#/ui/feedback/error-message'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'
import { CameraIcon } from '#/ui/icons'
import { SmallPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'
import { ProfileImageContainer } from '#/ui/pictures/ProfileImageContainer'

import { changeAvatar } from './change-avatar'

export function Avatar({ avatarUrl }: { avatarUrl: string | null }) {
  const t = useTexts()
  const { mutate, isPending } = useMutation({
    mutationFn: changeAvatar,
    // Cancelling resolves to false and is no error, so it shows nothing.
    onSuccess: (isChanged) => isChanged && SnackbarUtil.showInfoSnackbar(t.avatarChanged),
    onError(error) {
      logger.error('Changing the profile picture failed', error)
      void errorReporter.captureException(error)
      // A user who is logged out by now gets the message made from the error itself, not the one
      // about the picture.
      SnackbarUtil.showErrorSnackbar(isLoggedIn() ? t.changeAvatarFailed : errorMessageOf(error))
    },
  })
  // The button is disabled while the mutation is pending, so a second change cannot start during
  // an upload.
  return (
    <div className="relative mx-auto mt-16 size-112">
      <ProfileImageContainer avatarUrl={avatarUrl} width={112} height={112} borderRadius={56} />
      <button
        type="button"
        aria-label={t.changeAvatar}
        disabled={isPending}
        onClick={() => mutate()}
        className="press absolute -right-4 -bottom-4 grid size-48 place-items-center rounded-full border-4 border-white bg-primary text-on-primary"
      >
        {isPending ? <SmallPulseLoadingIndicator /> : <CameraIcon className="size-18" />}
      </button>
    </div>
  )
}
