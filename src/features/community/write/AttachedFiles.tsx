/*
 * Lists the attached files by name and gives each one either a delete button or an upload bar,
 * depending on `progress`. It keeps no state: a deletion is reported as a new list, which the
 * parent has to pass back in.
 */
import { useTexts } from '#/l10n'
import { AttachmentIcon, CancelIcon } from '#/ui/icons'

interface AttachedFilesProps {
  /**
   * The order matters, because `progress` refers to the files by their index.
   */
  readonly files: readonly File[]
  /** While the post is being saved, the uploaded share of each file by its index, from 0 to 1. */
  readonly progress: Readonly<Record<number, number>> | undefined
  /**
   * Receives all the files that are left, not the deleted one. Deleting index 1 of a, b, c passes
   * a, c and leaves `files` unchanged.
   */
  readonly onChanged: (files: readonly File[]) => void
}

/**
 * The delete buttons are missing while `progress` is set. A file without an entry there shows an
 * empty bar.
 */
export function AttachedFiles({ files, progress, onChanged }: AttachedFilesProps) {
  const t = useTexts()
  if (files.length === 0) return null
  return (
    <div className="mx-16 mb-12 max-h-100 shrink-0 overflow-y-auto">
      {progress && <p className="text-12 font-semibold">{t.uploadingAttachments}</p>}
      <ul className="grid gap-8">
        {files.map((file, index) => (
          <li
            key={index}
            className="relative flex min-h-44 items-center gap-8 overflow-hidden rounded-12 bg-grey-100 pl-12"
          >
            <AttachmentIcon aria-hidden className="size-20 shrink-0 text-grey-600" />
            <span className="min-w-0 grow truncate">{file.name}</span>
            {progress ? (
              <progress
                aria-label={file.name}
                value={progress[index] ?? 0}
                className="absolute inset-x-0 bottom-0 h-3 w-full appearance-none bg-grey-200 [&::-webkit-progress-bar]:bg-grey-200 [&::-webkit-progress-value]:bg-primary"
              />
            ) : (
              <button
                type="button"
                aria-label={`${t.delete} ${file.name}`}
                onClick={() => onChanged(files.toSpliced(index, 1))}
                className="press grid size-44 shrink-0 place-items-center text-grey-600"
              >
                <CancelIcon className="size-16" />
              </button>
            )}
          </li>
        ))}
      </ul>
    </div>
  )
}
