import { useEffect, useState, type ReactNode } from 'react'

/** In milliseconds, like the transition of the element. */
const FADE_TIME = 300

/** Stays true until the fade-out has ended. */
function useIsMounted(isVisible: boolean): boolean {
  const [isMounted, setMounted] = useState(isVisible)
  useEffect(() => {
    const timer = setTimeout(() => setMounted(isVisible), isVisible ? 0 : FADE_TIME)
    return () => clearTimeout(timer)
  }, [isVisible])
  return isVisible || isMounted
}

interface LoadingCoverProps {
  readonly isVisible: boolean
  readonly message: string
  readonly barrierColor?: string
  readonly children: ReactNode
}

/** Covers its container and blocks all touches, also while it fades out. */
export function LoadingCover({ isVisible, message, barrierColor = '#0000008a', children }: LoadingCoverProps) {
  if (!useIsMounted(isVisible)) return null
  return (
    <div
      role="status"
      aria-label={message}
      style={{ background: barrierColor }}
      className={`pointer-events-auto absolute inset-0 z-10 grid place-items-center transition-opacity duration-300 ease-in-out starting:opacity-0 ${isVisible ? '' : 'opacity-0'}`}
    >
      {children}
    </div>
  )
}
