/*
 * Shows the galleries of one fixed celebrity as a strip of tiles, each of which opens its detail
 * page. `ListSection` receives the query and chooses between skeleton, message, retry and tiles.
 * The layout classes are constants because the skeleton and the real list share them.
 */
import { useQuery } from '@tanstack/react-query'

import { refetchFailedQueries } from '#/backend/query-client'
import { useLocale, useTexts } from '#/l10n'
import { galleryDetailPage, push } from '#/navigation'
import { ListSection } from '#/ui/lists/ListSection'
import { QuorviCachedNetworkImage } from '#/ui/pictures/QuorviCachedNetworkImage'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

import { asyncCelebGalleryListProvider } from './galleries'

/** The home page always shows this celebrity's galleries, also if the user has selected another celebrity. */
const CELEB_ID = 9

/**
 * Used by the list and by its skeleton, so that both have the same gaps and padding.
 */
const ROW = 'flex gap-12 overflow-x-auto overscroll-x-contain px-16 no-scrollbar'
/** The minimum in `ch` leaves room for the longest words in a larger system font. */
const TILE = 'min-h-120 w-[max(--spacing(150),14ch)] shrink-0 rounded-16'

/** Galleries in a row that scrolls sideways. */
export function GalleryStrip() {
  const t = useTexts()
  // Only Korean shows the Korean title. Every other locale gets the English one.
  const isKorean = useLocale() === 'ko'
  const list = useQuery(asyncCelebGalleryListProvider(CELEB_ID))
  // The cover is positioned absolutely, but the title takes part in the layout, so a long title
  // makes its tile higher than the minimum of 120. The flex list items then stretch the other
  // tiles to the same height.
  return (
    <ListSection
      title={t.artistGallery}
      list={list}
      skeleton={<TilesSkeleton />}
      nothing={t.noData}
      onRetry={() => void refetchFailedQueries()}
    >
      {(galleries) => (
        <ul className={ROW}>
          {galleries.map(({ id, titleKo, titleEn, cover }) => (
            <li key={id} className="flex">
              <button
                type="button"
                onClick={() => push(galleryDetailPage({ galleryId: id }))}
                className={`press relative flex items-end overflow-hidden ${TILE}`}
              >
                <span className="absolute inset-0">
                  <QuorviCachedNetworkImage url={cover ?? ''} className="size-full" />
                </span>
                <span className="relative w-full bg-black/60 px-12 py-6 text-left text-12/16 font-medium text-white">
                  {isKorean ? titleKo : titleEn}
                </span>
              </button>
            </li>
          ))}
        </ul>
      )}
    </ListSection>
  )
}

/**
 * The index can serve as the key because these three tiles never change their order.
 */
const TilesSkeleton = () => (
  <div className={ROW}>
    {Array.from({ length: 3 }, (_, index) => (
      <ShimmerLoading key={index} className={TILE} />
    ))}
  </div>
)
