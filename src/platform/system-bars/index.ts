import { isNative } from '#/platform/runtime'

/** Sets dark icons in the system bars, because the edges of pages are light even if the phone is in dark mode. */
export async function prepareSystemBars(): Promise<void> {
  if (isNative()) await (await import('./phone')).prepareSystemBars()
}

/** Hides the status bar for a full-screen page, or shows it again. */
export async function showSystemBars(areShown: boolean): Promise<void> {
  if (isNative()) await (await import('./phone')).showSystemBars(areShown)
}
