import { isNative } from '#/platform/runtime'

/** Shows a number on the app icon, if the launcher supports that. 0 removes it. */
export async function showBadge(count: number): Promise<void> {
  if (isNative()) return (await import('./phone')).showBadge(count)
  if ('setAppBadge' in navigator) await navigator.setAppBadge(count)
}
