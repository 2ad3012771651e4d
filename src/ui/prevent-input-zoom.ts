import { platform } from '#/platform/runtime'

/** An iPhone zooms in on a focused field whose font is smaller than 16 pixels, and does not zoom out again. */
export function preventInputZoom(): void {
  if (platform() !== 'ios') return
  const viewport = document.querySelector<HTMLMetaElement>('meta[name=viewport]')
  if (viewport) viewport.content += ', maximum-scale=1'
}
