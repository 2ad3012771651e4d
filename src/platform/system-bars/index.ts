import { isNative } from '#/platform/runtime'

/** Pages are light at their edges, also while the phone itself is dark: what the system writes there has to be dark. */
export async function prepareSystemBars(): Promise<void> {
  if (isNative()) await (await import('./phone')).prepareSystemBars()
}

/** Gives a page the whole screen of a phone, or takes that back. */
export async function showSystemBars(areShown: boolean): Promise<void> {
  if (isNative()) await (await import('./phone')).showSystemBars(areShown)
}
