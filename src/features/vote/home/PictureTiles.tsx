import type { ReactNode } from 'react'

import { QuorviCachedNetworkImage } from '#/ui/pictures/QuorviCachedNetworkImage'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

/** Tiles two to a row, or one where the system's text leaves no room for words in two. */
export const GridTwoColumn = ({ children }: { children: ReactNode }) => (
  <ul className="grid grid-cols-[repeat(auto-fill,minmax(max(9ch,40%),1fr))] gap-12 px-16">{children}</ul>
)

const SHAPE = 'aspect-[1.45]'

interface PictureTileProps {
  readonly picture: string
  readonly onPress: () => void
  /** Its size, where that does not follow from the row. */
  readonly size?: string
  /** Stands where there is no picture. */
  readonly placeholder?: ReactNode
  /** The text over the lower edge. */
  readonly children: ReactNode
}

/** A picture and its name. A long name makes the tile higher, and its neighbour with it. */
export const PictureTile = ({ picture, onPress, size = 'size-full', placeholder, children }: PictureTileProps) => (
  <li>
    <button
      type="button"
      onClick={onPress}
      className={`press grid overflow-hidden rounded-8 *:col-start-1 *:row-start-1 ${size}`}
    >
      <QuorviCachedNetworkImage url={picture} className={`place-self-stretch ${SHAPE}`} placeholder={placeholder} />
      <span className="relative grid self-end min-h-30 place-items-center bg-black/70 px-8 py-4 text-center wrap-anywhere text-white">
        {children}
      </span>
    </button>
  </li>
)

export const TilesSkeleton = ({ count }: { count: number }) => (
  <GridTwoColumn>
    {Array.from({ length: count }, (_, index) => (
      <li key={index}>
        <ShimmerLoading className={`rounded-8 ${SHAPE}`} />
      </li>
    ))}
  </GridTwoColumn>
)
