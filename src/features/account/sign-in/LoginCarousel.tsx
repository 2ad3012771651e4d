/*
 * Shows the two login images in an endless loop that moves on every three seconds, with pagination
 * driven by the same carousel.
 */
import Autoplay from 'embla-carousel-autoplay'
import useEmblaCarousel from 'embla-carousel-react'
import { useState } from 'react'

import first from '#/ui/art/login-1.svg'
import second from '#/ui/art/login-2.svg'
import { CustomPaginationBuilder } from '#/ui/lists/CustomPagination'
import { prefersReducedMotion } from '#/ui/motion/prefers-reduced-motion'

/** Advances automatically until the user swipes. */
export function LoginCarousel() {
  // Created once and kept across renders. The preference for reduced motion is therefore read only
  // at the first render, and turns the automatic advance off.
  const [autoplay] = useState(() => Autoplay({ delay: 3_000, active: !prefersReducedMotion() }))
  const [viewport, carousel] = useEmblaCarousel({ loop: true }, [autoplay])
  return (
    <div className="flex min-h-0 grow flex-col gap-10 pb-10">
      <div ref={viewport} className="min-h-0 grow overflow-hidden">
        <div className="flex h-full">
          {[first, second].map((image) => (
            <img key={image} src={image} alt="" className="size-full shrink-0 object-contain" />
          ))}
        </div>
      </div>
      <CustomPaginationBuilder carousel={carousel} />
    </div>
  )
}
