/*
 * Draws one dot per carousel position, either from given props or by following an Embla carousel.
 */
import type { UseEmblaCarouselType } from 'embla-carousel-react'
import { useEffect, useState } from 'react'

interface CustomPaginationProps {
  readonly count: number
  readonly currentIndex: number
}

/**
 * An index outside 0 to count - 1 highlights no dot. The row is as high as the large dot, so its
 * height stays the same when the selection moves.
 */
const Dots = ({ count, currentIndex }: CustomPaginationProps) => (
  <div aria-hidden className="flex h-12 items-center justify-center gap-4">
    {Array.from({ length: count }, (_, index) => (
      <span
        key={index}
        className={`rounded-full transition-all duration-300 ${index === currentIndex ? 'size-12 bg-primary' : 'size-8 bg-[#9e9e9e]'}`}
      />
    ))}
  </div>
)

/** The dots below a carousel. */
export const CustomPagination = (props: CustomPaginationProps) => (
  <div className="pt-5 pb-10">
    <Dots {...props} />
  </div>
)

/** The dots of an Embla carousel, updated automatically. */
export function CustomPaginationBuilder({ carousel }: { carousel: UseEmblaCarouselType[1] }) {
  // With a count of 0 no dots are drawn until the carousel exists.
  const [position, setPosition] = useState<CustomPaginationProps>({ count: 0, currentIndex: 0 })
  useEffect(() => {
    if (!carousel) return
    const update = () =>
      setPosition({ count: carousel.scrollSnapList().length, currentIndex: carousel.selectedScrollSnap() })
    // Reads the current state once, since the events only report later changes. The count is that
    // of snap points, which can be lower than that of slides.
    update()
    carousel.on('select', update).on('reInit', update)
    return () => void carousel.off('select', update).off('reInit', update)
  }, [carousel])
  return <Dots {...position} />
}
