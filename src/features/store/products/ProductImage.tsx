import { CANDY_PACKS } from '#/ui/art/packs'

/** The smallest amount of candy for each image. */
const sizes = [0n, 500n, 1_000n, 3_000n, 7_000n]

export const ProductImage = ({ starCandy, className }: { starCandy: bigint; className: string }) => (
  <img src={CANDY_PACKS[sizes.findLastIndex((size) => starCandy >= size)]} alt="" className={`shrink-0 ${className}`} />
)
