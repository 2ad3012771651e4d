import type { ReactNode } from 'react'

import { QuorviCachedNetworkImage } from '#/ui/pictures/QuorviCachedNetworkImage'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

/** Two columns, or one if the system's text size leaves too little width for words. */
export const GridTwoColumn = ({ children }: { children: ReactNode }) => (
  <ul className="grid grid-cols-[repeat(auto-fill,minmax(max(9ch,40%),1fr))] gap-12 px-16">{children}</ul>
)

const SHAPE = 'aspect-[1.45]'

interface PictureTileProps {
  readonly picture: string
  readonly onPress: () => void
  /** Tailwind classes, if the row does not set the size. */
  readonly size?: string
  readonly placeholder?: ReactNode
  /** The name over the lower edge. */
  readonly children: ReactNode
}

/** An image with its name. A long name makes the tile and its neighbour higher. */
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
