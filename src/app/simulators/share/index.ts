import { overlay, show } from '#/navigation'
import type { Picture } from '#/platform/share/share-service'
import { saveLoading } from '#/ui/loading/AppSaveLoadingOverlay'

import type { SharePanelProps } from './SharePanel'

const sharePanel = overlay<SharePanelProps, boolean>('SharePanel', () =>
  import('./SharePanel').then((module) => module.SharePanel),
)

/** For browsers that cannot share: shows what would go out. */
export async function showSharePanel({ file, subject, text }: Picture): Promise<boolean> {
  const address = URL.createObjectURL(file)
  // A phone's own sheet lies above everything; this one would lie under the cover.
  saveLoading.hide()
  const isShared = await show(sharePanel({ address, subject, text }))
  URL.revokeObjectURL(address)
  return isShared === true
}
