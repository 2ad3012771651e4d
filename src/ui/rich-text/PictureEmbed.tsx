import type { JsonValue } from '#/core/json'
import { useTexts } from '#/l10n'

import { QuorviCachedNetworkImage } from '../pictures/QuorviCachedNetworkImage'
import { showPictures } from '../pictures/viewer'

/** An image at half the width of the text. A tap opens it on the full screen. */
export function ZoomablePictureEmbed({ data }: { data: JsonValue }) {
  const t = useTexts()
  const url = typeof data === 'string' ? data : ''
  const open = () => url && void showPictures({ pictures: [url] })
  return (
    <button type="button" aria-label={t.picture} onClick={open} className="block w-full">
      <QuorviCachedNetworkImage url={url} fit="fitWidth" className="w-1/2 rounded-8" />
    </button>
  )
}
