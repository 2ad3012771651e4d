/*
 * Draws the square top of a fortune, with the artist's picture fading out towards the bottom and
 * the title and name laid over it. The parent passes a ref to the square, so that it can be
 * captured as an image separately from the rest.
 */
import type { Ref } from 'react'

import { serverNow } from '#/backend/server-clock'
import { toDate } from '#/core/date-time'
import { useTexts } from '#/l10n'
import moon from '#/ui/art/moon.svg'
import { PlayFillIcon } from '#/ui/icons'
import { QuorviCachedNetworkImage } from '#/ui/pictures/QuorviCachedNetworkImage'

interface FortuneHeaderProps {
  readonly name: string
  readonly image: string | null
  /**
   * Appears in the title only if it differs from the current year by the server's clock. A fortune
   * for 2025 shows no year during 2025, but shows it from 2026 on.
   */
  readonly year: number
  readonly ref: Ref<HTMLDivElement>
}

/** The only part of the fortune that a shared image shows. */
export function FortuneHeader({ name, image, year, ref }: FortuneHeaderProps) {
  const t = useTexts()
  // The picture is opaque down to 65% of its height and then fades into the white of this element.
  return (
    <div ref={ref} className="relative aspect-square w-full bg-white">
      <QuorviCachedNetworkImage
        url={image ?? ''}
        className="size-full [mask-image:linear-gradient(black_65%,transparent)]"
      />
      <div className="absolute inset-x-16 bottom-8 grid justify-items-center gap-8">
        <h2 className="flex items-center gap-8 rounded-full bg-primary px-16 py-8 font-bold text-on-primary">
          <img src={moon} alt="" className="size-28" />
          {t.myArtistFortune} {year !== toDate(serverNow()).getFullYear() && year}
        </h2>
        <p className="flex items-center gap-12 text-20 font-bold">
          <PlayFillIcon aria-hidden className="size-14 text-primary" />
          {name}
          <PlayFillIcon aria-hidden className="size-14 rotate-180 text-primary" />
        </p>
      </div>
    </div>
  )
}
