import { useDeferredValue, useState } from 'react'

import { useTexts } from '#/l10n'
import { openLink } from '#/navigation'
import { CustomPagination } from '#/ui/lists/CustomPagination'
import { buildImageRequest } from '#/ui/pictures/image-request'
import { QuorviCachedNetworkImage } from '#/ui/pictures/QuorviCachedNetworkImage'

import type { Slide } from './slides'
import { useInfiniteCarousel } from './use-infinite-carousel'

interface BannerStripProps {
  readonly slides: readonly Slide[]
  readonly aspectRatio: number
}

/** An endless carousel that shows each banner for its own duration. */
export function BannerStrip({ slides: all, aspectRatio }: BannerStripProps) {
  // Renders the first banner alone, which is all that is visible, and the others right after it.
  const [first] = useState(() => all.slice(0, 1))
  const slides = useDeferredValue(true, false) ? all : first
  const { row, shownIndex, handlers } = useInfiniteCarousel(slides)
  const count = slides.length
  const isAlone = count === 1
  const banners = slides.map((slide, index) => (
    <Banner
      key={slide.id}
      slide={slide}
      number={index + 1}
      aspectRatio={aspectRatio}
      isNear={index === shownIndex || index === (shownIndex + 1) % count}
    />
  ))
  return (
    <div>
      <div
        ref={row}
        {...handlers}
        style={{ aspectRatio }}
        className="flex snap-x snap-mandatory overflow-x-auto no-scrollbar"
      >
        {/* Copies of the last and the first banner make the row endless in both directions. */}
        {!isAlone && (
          <div inert aria-hidden className="contents">
            {banners.at(-1)}
          </div>
        )}
        {banners}
        {!isAlone && (
          <div inert aria-hidden className="contents">
            {banners[0]}
          </div>
        )}
      </div>
      <div className="h-20">{all.length > 1 && <CustomPagination count={all.length} currentIndex={shownIndex} />}</div>
    </div>
  )
}

interface BannerProps {
  readonly slide: Slide
  /** For the label of a banner without a title. */
  readonly number: number
  readonly aspectRatio: number
  /** Shown now or next. */
  readonly isNear: boolean
}

function Banner({ slide, number, aspectRatio, isNear }: BannerProps) {
  const t = useTexts()
  const { title, image, link, isCampaign } = slide
  return (
    <button
      type="button"
      aria-label={title ? undefined : `${t.event} ${number}`}
      disabled={!link}
      onClick={() => void openLink(link ?? '')}
      className="relative size-full shrink-0 snap-center snap-always"
    >
      <QuorviCachedNetworkImage
        url={image}
        request={buildImageRequest(image, { width: 393, height: 393 / aspectRatio })}
        maxRetries={3}
        lazyLoadingStrategy={isNear ? 'none' : 'viewport'}
        className="size-full"
      />
      {title && (
        <span className={isCampaign ? campaignTitle : caption}>
          {isCampaign ? title : <span className="line-clamp-2 typo-body14R text-balance">{title}</span>}
        </span>
      )}
    </button>
  )
}

const caption = 'absolute inset-x-0 bottom-0 bg-black/50 px-8 py-4 text-white'

/** The gradient leaves the right part of the image free. The font grows with the system's text size up to a limit. */
const campaignTitle =
  'absolute inset-0 flex items-center bg-linear-to-r from-[#d81b60]/85 via-[#ec407a]/65 via-48% to-transparent to-82% pr-[40%] pl-20 text-left text-[length:min(calc(var(--type-unit)*18),--spacing(24))] font-bold text-balance text-white [text-shadow:0_1px_5px_rgb(0_0_0/60%)]'
