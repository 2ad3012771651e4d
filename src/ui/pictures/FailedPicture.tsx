import { ImageOff } from 'lucide-react'
import { useEffect, useEffectEvent, useRef } from 'react'

/** A quiet grey tile. `onReturn` is called when the tile comes back into view or the phone is online again. */
export function FailedPicture({ onReturn }: { onReturn?: (() => void) | undefined }) {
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
    <span ref={tile} className="absolute inset-0 grid place-items-center bg-[#eeeeee] text-[#757575]">
      <ImageOff aria-hidden className="size-[30%] max-h-32 max-w-32" />
    </span>
  )
}
