import { texts } from '#/l10n'
import { pickFiles } from '#/platform/files'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'

/** Of one file. The backend rejects larger ones. */
export const MAX_MEGABYTES = 10
const ACCEPTED_TYPES = 'image/jpeg,image/png,video/mp4,video/quicktime,video/x-msvideo,video/x-matroska,.avi,.mkv'

/** Some phones provide no type for a file, others no extension. */
const isAccepted = ({ type, name }: File) =>
  ACCEPTED_TYPES.split(',').includes(type) || /\.(jpe?g|png|mp4|mov|avi|mkv)$/i.test(name)
const isTooLarge = ({ size }: File) => size > MAX_MEGABYTES * 1_048_576

/** Opens the picker for an image or a video. Shows a message if the file has another type or is too large. */
export async function pickQnaMedia(): Promise<readonly File[]> {
  const [file] = await pickFiles(ACCEPTED_TYPES)
  if (!file) return []
  const t = texts()
  const problem = !isAccepted(file)
    ? t.fileOfOtherKind(file.name)
    : isTooLarge(file) && t.fileTooLarge(file.name, MAX_MEGABYTES)
  if (!problem) return [file]
  SnackbarUtil.showWarningSnackbar(problem)
  return []
}
