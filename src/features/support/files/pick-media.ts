import { texts } from '#/l10n'
import { pickFiles } from '#/platform/files'
import { SnackbarUtil } from '#/ui/notices/SnackbarUtil'

const LARGEST = 10
const KINDS = 'image/jpeg,image/png,video/mp4,video/quicktime,video/x-msvideo,video/x-matroska,.avi,.mkv'

const isTooLarge = ({ size }: File) => size > LARGEST * 1_048_576

/** Lets the person choose a picture or a film; one that is too large is refused by name. */
export async function pickQnaMedia(): Promise<readonly File[]> {
  const files = await pickFiles(KINDS)
  const refused = files.filter(isTooLarge).map(({ name }) => name)
  if (refused.length > 0) SnackbarUtil.showWarningSnackbar(texts().fileTooLarge(refused.join(', '), LARGEST))
  return files.filter((file) => !isTooLarge(file))
}
