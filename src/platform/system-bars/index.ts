import { isNative } from '#/platform/runtime'

/** Gives a page the whole screen of a phone, or takes that back. */
export async function showSystemBars(areShown: boolean): Promise<void> {
  if (isNative()) await (await import('./phone')).showSystemBars(areShown)
}
