import { isNative } from '#/platform/runtime'

/** A short vibration when the selection changes. Does nothing in a browser. */
export async function selectionClick(): Promise<void> {
  if (isNative()) await (await import('./phone')).selectionClick()
}
