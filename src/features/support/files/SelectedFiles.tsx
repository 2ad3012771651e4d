/*
 * Draws a thumbnail with a remove button for each chosen file, and leaves the list itself to the
 * parent, which gets the `File` object back through `onRemove`.
 */
import { useTexts } from '#/l10n'
import { CancelIcon } from '#/ui/icons'
import { ImageThumbnail } from '#/ui/pictures/thumbnails'

import { VideoPreview } from './VideoPreview'

interface SelectedFilesProps {
  readonly files: readonly File[]
  readonly onRemove: (file: File) => void
  /** A class with the size of one thumbnail. */
  readonly size: string
}

/** The files that will be sent with the message. Each can be removed. */
export function SelectedFiles({ files, onRemove, size }: SelectedFilesProps) {
  const t = useTexts()
  // Without files there is no list at all, so its top padding takes no space.
  if (files.length === 0) return null
  return (
    <ul className="flex flex-wrap gap-16 pt-20">
      {files.map((file, index) => {
        const Preview = file.type.startsWith('video/') ? VideoPreview : ImageThumbnail
        // Two files may share a name, so the position is the key. After the first of three is
        // removed, the others move to keys 0 and 1.
        return (
          <li key={index} className={`relative ${size}`}>
            <Preview source={file} alt={file.name} className="size-full rounded-8" />
            <button
              type="button"
              aria-label={`${t.delete}: ${file.name}`}
              onClick={() => onRemove(file)}
              className="press absolute -top-16 -right-16 grid size-44 place-items-center"
            >
              <span className="grid size-24 place-items-center rounded-full bg-grey-900 text-white">
                <CancelIcon className="size-14" />
              </span>
            </button>
          </li>
        )
      })}
    </ul>
  )
}
