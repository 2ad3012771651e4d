import { overlay, show } from '#/navigation'
import type { Picture } from '#/platform/share/share-service'
import { saveLoading } from '#/ui/loading/AppSaveLoadingOverlay'

import type { SharePanelProps } from './SharePanel'

const sharePanel = overlay<SharePanelProps, boolean>('SharePanel', () =>
  import('./SharePanel').then((module) => module.SharePanel),
)

/** For browsers without a share function: shows what would be shared. */
export async function showSharePanel({ file, subject, text }: Picture): Promise<boolean> {
  const url = URL.createObjectURL(file)
  // The loading overlay would cover this panel. On a phone the native share sheet is above it.
  saveLoading.hide()
  const isShared = await show(sharePanel({ url, subject, text }))
  URL.revokeObjectURL(url)
  return isShared === true
}
