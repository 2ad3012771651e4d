import { ImageOff } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, type ReactNode } from 'react'

import { useTexts } from '#/l10n'

interface FailedPictureProps {
  readonly alt: string
  /** There is no image at all. This is not shown as a failure. */
  readonly isMissing?: boolean
  /** Called when the user scrolls back to the image, and when the phone is online again. */
  readonly onReturn?: () => void
  /** Replaces the icon and the text. */
  readonly children?: ReactNode
}

export function FailedPicture({ alt, isMissing = false, onReturn, children }: FailedPictureProps) {
  const t = useTexts()
  const tile = useRef<HTMLSpanElement>(null)
  const canReturn = onReturn !== undefined
  const handleReturn = useEffectEvent(() => onReturn?.())

  useEffect(() => {
    if (!canReturn || !tile.current) return
    let wasOutOfView = false
    const observer = new IntersectionObserver(([entry]) => {
      if (!entry?.isIntersecting) wasOutOfView = true
      else if (wasOutOfView) handleReturn()
    })
    const online = () => handleReturn()
    observer.observe(tile.current)
    addEventListener('online', online)
    return () => {
      observer.disconnect()
      removeEventListener('online', online)
    }
  }, [canReturn])

  const label = [alt, !isMissing && t.pictureFailed].filter(Boolean).join(', ')
  return (
    <span
      ref={tile}
      role={label ? 'img' : undefined}
      aria-label={label || undefined}
      className="absolute inset-0 flex flex-col items-center justify-center gap-4 bg-[#eeeeee] text-10/14 text-grey-700 [container-type:size]"
    >
      {children ?? (
        <>
          <ImageOff aria-hidden className="size-[30%] max-h-32 max-w-32" />
          {/* Not in small images, whose lower half is often covered by a caption. */}
          {!isMissing && (
            <span className="hidden px-8 text-center [@container_(min-width:20ch)_and_(min-height:24ch)]:block">
              {t.pictureFailed}
            </span>
          )}
        </>
      )}
    </span>
  )
}
