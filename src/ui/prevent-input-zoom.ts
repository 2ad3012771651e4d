import { platform } from '#/platform/runtime'

/** An iPhone enlarges the page for whoever writes in letters below 16 pixels, and leaves it so: they could not go back. */
export function preventInputZoom(): void {
  if (platform() !== 'ios') return
  const viewport = document.querySelector<HTMLMetaElement>('meta[name=viewport]')
  if (viewport) viewport.content += ', maximum-scale=1'
}
