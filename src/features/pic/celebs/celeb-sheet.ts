import type { CelebModel } from '#/models/pic'
import { overlay } from '#/navigation'

/** Offers the user's bookmarked celebrities except the one shown. Resolves to the selected one. */
export const celebSheet = overlay<{ shownId: number }, CelebModel>('CelebSheet', () =>
  import('./CelebSheet').then((module) => module.CelebSheet),
)
