import { ImageOff } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, type ReactNode } from 'react'

interface FailedPictureProps {
  readonly alt: string
  /** Called when the place of the picture comes back into view or the phone is online again. */
  readonly onReturn?: () => void
  /** What may stand there for good; without it a quiet grey tile. */
  readonly children?: ReactNode
}

export function FailedPicture({ alt, onReturn, children }: FailedPictureProps) {
  const tile = useRef<HTMLSpanElement>(null)
  const canReturn = onReturn !== undefined
  const handleReturn = useEffectEvent(() => onReturn?.())

  useEffect(() => {
    if (!canReturn || !tile.current) return
    let hasLeft = false
    const observer = new IntersectionObserver(([entry]) => {
      if (!entry?.isIntersecting) hasLeft = true
      else if (hasLeft) handleReturn()
    })
    const online = () => handleReturn()
    observer.observe(tile.current)
    addEventListener('online', online)
    return () => {
      observer.disconnect()
      removeEventListener('online', online)
    }
  }, [canReturn])

  return (
    <span
      ref={tile}
      role={alt ? 'img' : undefined}
      aria-label={alt || undefined}
      className="absolute inset-0 grid place-items-center bg-[#eeeeee] text-[#757575]"
    >
      {children ?? <ImageOff aria-hidden className="size-[30%] max-h-32 max-w-32" />}
    </span>
  )
}
