import { isNative } from '#/platform/runtime'

/** Shows a number on the application's icon, as far as the launcher can; none for 0. */
export async function showBadge(count: number): Promise<void> {
  if (isNative()) return (await import('./phone')).showBadge(count)
  if ('setAppBadge' in navigator) await navigator.setAppBadge(count)
}
