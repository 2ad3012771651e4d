import type { UseEmblaCarouselType } from 'embla-carousel-react'
import { useEffect, useState } from 'react'

interface CustomPaginationProps {
  readonly count: number
  readonly currentIndex: number
}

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

/** The dots under pictures that follow each other. */
export const CustomPagination = (props: CustomPaginationProps) => (
  <div className="pt-5 pb-10">
    <Dots {...props} />
  </div>
)

/** The dots of a carousel, which follow it by themselves. */
export function CustomPaginationBuilder({ carousel }: { carousel: UseEmblaCarouselType[1] }) {
  const [place, setPlace] = useState<CustomPaginationProps>({ count: 0, currentIndex: 0 })
  useEffect(() => {
    if (!carousel) return
    const read = () =>
      setPlace({ count: carousel.scrollSnapList().length, currentIndex: carousel.selectedScrollSnap() })
    read()
    carousel.on('select', read).on('reInit', read)
    return () => void carousel.off('select', read).off('reInit', read)
  }, [carousel])
  return <Dots {...place} />
}
