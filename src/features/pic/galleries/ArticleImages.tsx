/*
 * Shows the images of an article as slides with a bookmark button on each and a position indicator
 * below. Embla owns the position, and `shown` mirrors it for rendering. That index decides which
 * slides have content and what the counter says.
 */
import useEmblaCarousel from 'embla-carousel-react'
import { useEffect, useState } from 'react'

import { useTexts } from '#/l10n'
import type { ArticleImageModel } from '#/models/pic'
import { CustomPaginationBuilder } from '#/ui/lists/CustomPagination'
import { QuorviCachedNetworkImage } from '#/ui/pictures/QuorviCachedNetworkImage'
import { showPictures } from '#/ui/pictures/viewer'

import { BookmarkButton } from '../albums/BookmarkButton'

/** More dots would not fit into one row. Then a counter is shown. */
const MAX_DOTS = 12

/** An endless carousel. A tap opens an image full screen. */
export function ArticleImages({ images }: { images: readonly ArticleImageModel[] }) {
  const t = useTexts()
  // A single image needs no carousel, so swiping is off and the indicator is hidden.
  const [viewport, carousel] = useEmblaCarousel({ loop: true, active: images.length > 1 })
  const [shown, setShown] = useState(0)
  useEffect(() => {
    // Embla returns no carousel until the viewport element is mounted. The effect runs again once
    // there is one.
    if (!carousel) return
    const update = () => setShown(carousel.selectedScrollSnap())
    carousel.on('select', update)
    // `off` returns the carousel, and `void` drops it because an effect's cleanup should return
    // nothing.
    return () => void carousel.off('select', update)
  }, [carousel])
  // Only the shown slide and its neighbours get content. The others stay as empty list items of
  // full width, so the carousel still measures every slide.
  const isNear = (index: number) => {
    const distance = Math.abs(index - shown)
    // The second distance goes round the end of the loop. With 5 images and the first shown, index
    // 4 is at min(4, 1) = 1 and gets content, while index 2 is at min(2, 3) = 2 and stays empty.
    return Math.min(distance, images.length - distance) <= 1
  }
  return (
    <div className="relative size-full">
      <div ref={viewport} className="size-full overflow-hidden">
        <ul className="flex h-full touch-pan-y">
          {images.map((image, index) => (
            <li key={image.id} className="relative size-full shrink-0">
              {isNear(index) && (
                <>
                  <button
                    type="button"
                    aria-label={`${t.picture} ${index + 1}`}
                    onClick={() => void showPictures({ pictures: [image.image ?? ''], background: 'gradient' })}
                    className="block size-full"
                  >
                    <QuorviCachedNetworkImage url={image.image ?? ''} className="size-full" />
                  </button>
                  <BookmarkButton image={image} />
                </>
              )}
            </li>
          ))}
        </ul>
      </div>
      {images.length > 1 && (
        <div className="pointer-events-none absolute inset-x-0 bottom-12 flex justify-center">
          <span className="flex h-20 items-center rounded-full bg-white px-8 text-12 tabular-nums">
            {images.length > MAX_DOTS ? (
              `${shown + 1} / ${images.length}`
            ) : (
              <CustomPaginationBuilder carousel={carousel} />
            )}
          </span>
        </div>
      )}
    </div>
  )
}
