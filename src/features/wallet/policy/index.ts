import { fullScreenPage } from '#/navigation'

/** Tells when candy expires, and how much of the person's own does so soon. */
export const usagePolicyPopup = fullScreenPage('UsagePolicyPopup', () =>
  import('./UsagePolicyPopup').then((module) => module.UsagePolicyPopup),
)
