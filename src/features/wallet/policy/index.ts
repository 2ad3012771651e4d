/*
 * Defines the popup's page, with its component loaded by dynamic import.
 */
import { fullScreenPage } from '#/navigation'

export const usagePolicyPopup = fullScreenPage('UsagePolicyPopup', () =>
  import('./UsagePolicyPopup').then((module) => module.UsagePolicyPopup),
)
