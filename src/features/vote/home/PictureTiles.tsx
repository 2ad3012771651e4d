import type { ReactNode } from 'react'

import { QuorviCachedNetworkImage } from '#/ui/pictures/QuorviCachedNetworkImage'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

/** Tiles two to a row. */
export const GridTwoColumn = ({ children }: { children: ReactNode }) => (
  <ul className="grid grid-cols-2 gap-12 px-16">{children}</ul>
)

const SHAPE = 'aspect-[1.45] w-full rounded-8'

interface PictureTileProps {
  readonly picture: string
  readonly onPress: () => void
  readonly shape?: string
  /** Stands where there is no picture. */
  readonly placeholder?: ReactNode
  /** The text over the lower edge. */
  readonly children: ReactNode
}

export const PictureTile = ({ picture, onPress, shape = SHAPE, placeholder, children }: PictureTileProps) => (
  <li>
    <button
      type="button"
      onClick={onPress}
      className={`press relative flex flex-col justify-end overflow-hidden ${shape}`}
    >
      <QuorviCachedNetworkImage url={picture} className="absolute! inset-0" placeholder={placeholder} />
      <span className="relative grid min-h-30 place-items-center bg-black/70 px-8 py-4 text-white">{children}</span>
    </button>
  </li>
)

export const WaitingTiles = ({ count }: { count: number }) => (
  <GridTwoColumn>
    {Array.from({ length: count }, (_, index) => (
      <li key={index}>
        <ShimmerLoading className={SHAPE} />
      </li>
    ))}
  </GridTwoColumn>
)
