import { overlay } from '#/navigation'

/** Tells what goong-hap is, and why the time of birth matters. */
export const goonghapIntroDialog = overlay('GoongHapIntroDialog', () =>
  import('./GoongHapIntroDialog').then((module) => module.GoongHapIntroDialog),
)
