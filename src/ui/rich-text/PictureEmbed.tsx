import type { JsonValue } from '#/core/json'
import { useTexts } from '#/l10n'

import { QuorviCachedNetworkImage } from '../pictures/QuorviCachedNetworkImage'
import { showPictures } from '../pictures/viewer'

const picture = (data: JsonValue) => (
  <QuorviCachedNetworkImage url={typeof data === 'string' ? data : ''} fit="fitWidth" className="w-1/2 rounded-8" />
)

export const PictureEmbed = ({ data }: { data: JsonValue }) => picture(data)

/** The same; a tap shows it over the whole screen. */
export function ZoomablePictureEmbed({ data }: { data: JsonValue }) {
  const t = useTexts()
  const open = () => typeof data === 'string' && void showPictures({ pictures: [data] })
  return (
    <button type="button" aria-label={t.picture} onClick={open} className="block w-full">
      {picture(data)}
    </button>
  )
}
