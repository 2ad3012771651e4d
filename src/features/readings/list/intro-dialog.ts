import { overlay } from '#/navigation'

/** Explains what goonghap is, and why the birth time matters. */
export const goonghapIntroDialog = overlay('GoongHapIntroDialog', () =>
  import('./GoongHapIntroDialog').then((module) => module.GoongHapIntroDialog),
)
