import { texts } from '#/l10n'
import { pickFiles } from '#/platform/files'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'

const LARGEST = 10
const KINDS = 'image/jpeg,image/png,video/mp4,video/quicktime,video/x-msvideo,video/x-matroska,.avi,.mkv'

/** Some phones give a file no type, others no ending. */
const isOfKind = ({ type, name }: File) =>
  KINDS.split(',').includes(type) || /\.(jpe?g|png|mp4|mov|avi|mkv)$/i.test(name)
const isTooLarge = ({ size }: File) => size > LARGEST * 1_048_576

/** Lets the person choose a picture or a film; one of another kind, or that is too large, is refused by name. */
export async function pickQnaMedia(): Promise<readonly File[]> {
  const [file] = await pickFiles(KINDS)
  if (!file) return []
  const t = texts()
  const problem = !isOfKind(file)
    ? t.fileOfOtherKind(file.name)
    : isTooLarge(file) && t.fileTooLarge(file.name, LARGEST)
  if (!problem) return [file]
  SnackbarUtil.showWarningSnackbar(problem)
  return []
}
