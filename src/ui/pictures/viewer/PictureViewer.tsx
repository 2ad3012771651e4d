/*
 * Lays out one full-width slide per picture in a row that Embla moves sideways, with a close
 * button above it that ends the overlay. Zooming is left to the slides, whose swipes reach the
 * carousel only when the picture cannot move further.
 */
import useEmblaCarousel from 'embla-carousel-react'

import { useTexts } from '#/l10n'
import { useOverlay } from '#/navigation'

import type { PictureViewerProps } from '.'
import { CancelIcon } from '../../icons'
import { ZoomedPicture } from './ZoomedPicture'

const BACKGROUNDS = { black: 'bg-black', gradient: 'bg-common-gradient' }

export function PictureViewer({ pictures, first = 0, background = 'black' }: PictureViewerProps) {
  const t = useTexts()
  const { close } = useOverlay()
  // A single picture turns the carousel off, as there is nothing to swipe to. `first` counts from
  // 0 but the labels from 1, so 2 opens the slide named 3.
  const [viewport] = useEmblaCarousel({ startIndex: first, active: pictures.length > 1 })
  return (
    <div role="dialog" aria-modal aria-label={t.picture} className={`relative h-full ${BACKGROUNDS[background]}`}>
      <div ref={viewport} className="h-full overflow-hidden">
        <div className="flex h-full">
          {pictures.map((picture, index) => (
            <div key={index} className="size-full shrink-0">
              <ZoomedPicture picture={picture} name={`${t.picture} ${index + 1}`} />
            </div>
          ))}
        </div>
      </div>
      <button
        type="button"
        aria-label={t.close}
        onClick={() => close()}
        className="press absolute top-[calc(env(safe-area-inset-top)+--spacing(10))] right-10 grid size-48 place-items-center rounded-full text-white"
      >
        <CancelIcon className="size-28 drop-shadow-[0_0_4px_#0008]" />
      </button>
    </div>
  )
}
