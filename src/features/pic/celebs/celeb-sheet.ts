import type { CelebModel } from '#/models/pic'
import { overlay } from '#/navigation'

/** Lets the person choose among those whom they have bookmarked; the one shown now is left out. */
export const celebSheet = overlay<{ shownId: number }, CelebModel>('CelebSheet', () =>
  import('./CelebSheet').then((module) => module.CelebSheet),
)
