import { useTexts } from '#/l10n'
import { Environment } from '#/platform/environment'
import { openUrlExternally } from '#/platform/links'
import { AttachmentIcon, SaveIcon } from '#/ui/icons'

import type { PostFile } from './post'

/** Another user has written the path. The URL is built so that it can only lead to our CDN. */
function openFile({ filePath }: PostFile): void {
  const path = filePath.split('/').map(encodeURIComponent).join('/')
  void openUrlExternally(`${Environment.text('storage.cdn_url')}/${path}`)
}

/** Removes the control characters for the text direction. With them "gpj.apk" could be shown as "kpa.jpg". */
export const plainName = (fileName: string): string => fileName.replace(/[\u202a-\u202e\u2066-\u2069]/g, '')

/** Returns "1.2MB" for 1234567. */
function formatSize(bytes: number): string {
  const units = ['B', 'KB', 'MB', 'GB']
  const step = Math.min(Math.floor(Math.log10(Math.max(bytes, 1)) / 3), units.length - 1)
  return `${Number((bytes / 1000 ** step).toFixed(1))}${units[step]}`
}

export function PostFiles({ files }: { files: readonly PostFile[] }) {
  const t = useTexts()
  return files.map((file) => (
    <button
      key={file.filePath}
      type="button"
      onClick={() => openFile(file)}
      className="press mt-12 flex min-h-48 w-full items-center gap-12 rounded-12 px-12 text-left text-14 inset-ring-1 inset-ring-grey-200"
    >
      <AttachmentIcon aria-hidden className="size-20 shrink-0 text-grey-600" />
      <span className="min-w-0 grow truncate">{plainName(file.fileName)}</span>
      {file.fileSize !== null && <span className="text-12 text-grey-600">{formatSize(file.fileSize)}</span>}
      <SaveIcon aria-label={t.save} className="size-20 shrink-0 text-accessible-primary" />
    </button>
  ))
}
