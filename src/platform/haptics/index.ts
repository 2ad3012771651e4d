import { isNative } from '#/platform/runtime'

/** The little click in the hand when another thing is chosen; a browser has none. */
export async function selectionClick(): Promise<void> {
  if (isNative()) await (await import('./phone')).selectionClick()
}
