import { getLocaleTextFromJson } from '#/l10n'
import type { BannerModel } from '#/models/banner'
import { CustomPagination } from '#/ui/lists/CustomPagination'
import { buildImageRequest } from '#/ui/pictures/image-request'
import { QuorviCachedNetworkImage } from '#/ui/pictures/QuorviCachedNetworkImage'

import { openBanner } from './banners'
import { useEndlessRow } from './use-endless-row'

interface BannerStripProps {
  readonly banners: readonly BannerModel[]
  readonly aspectRatio: number
}

/** Banners that follow each other, each for its own time, and after the last the first. */
export function BannerStrip({ banners, aspectRatio }: BannerStripProps) {
  const { row, place, handlers } = useEndlessRow(banners)
  const count = banners.length
  const isAlone = count === 1
  const slides = banners.map((banner, index) => (
    <Banner
      key={banner.id}
      banner={banner}
      aspectRatio={aspectRatio}
      isNear={index === place || index === (place + 1) % count}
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
        {/* Copies of the last and the first at the ends let the row go on in both directions. */}
        {!isAlone && (
          <div inert aria-hidden className="contents">
            {slides.at(-1)}
          </div>
        )}
        {slides}
        {!isAlone && (
          <div inert aria-hidden className="contents">
            {slides[0]}
          </div>
        )}
      </div>
      <div className="h-20">{!isAlone && <CustomPagination count={count} currentIndex={place} />}</div>
    </div>
  )
}

interface BannerProps {
  readonly banner: BannerModel
  readonly aspectRatio: number
  /** Shown now or next. */
  readonly isNear: boolean
}

function Banner({ banner: { title, image, link }, aspectRatio, isNear }: BannerProps) {
  const caption = getLocaleTextFromJson(title)
  return (
    <button
      type="button"
      disabled={!link}
      onClick={() => void openBanner(link ?? '')}
      className="relative size-full shrink-0 snap-center snap-always"
    >
      <QuorviCachedNetworkImage
        url={getLocaleTextFromJson(image)}
        request={buildImageRequest(getLocaleTextFromJson(image), { width: 393, height: 393 / aspectRatio })}
        maxRetries={3}
        lazyLoadingStrategy={isNear ? 'none' : 'viewport'}
        className="size-full"
      />
      {caption && (
        <span className="absolute inset-x-0 bottom-0 truncate bg-black/50 px-8 py-4 typo-body14R text-white">
          {caption}
        </span>
      )}
    </button>
  )
}
