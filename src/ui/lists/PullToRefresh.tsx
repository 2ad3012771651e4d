import { useRef, useState, type ReactNode, type Ref, type TouchEvent, type UIEventHandler } from 'react'

import { MediumPulseLoadingIndicator } from '../loading/PulseLoadingIndicator'
import { scrollByKeys } from './scroll-by-keys'

/** In CSS pixels. */
const REFRESH_DISTANCE = 64
/** In CSS pixels. */
const MAX_DISTANCE = 96

interface PullToRefreshProps {
  readonly children: ReactNode
  readonly onRefresh: () => Promise<unknown>
  readonly onScroll?: UIEventHandler<HTMLDivElement>
  readonly className?: string
  readonly ref?: Ref<HTMLDivElement>
}

/** A pull first scrolls the page, and any scrolling element inside it, back to its top. */
function isAtTop(touched: Element, page: Element): boolean {
  for (let element: Element | null = touched; element; element = element.parentElement) {
    if (element.scrollTop > 0) return false
    if (element === page) break
  }
  return true
}

const scrollAroundByKeys = (content: HTMLElement | null) => scrollByKeys(content?.parentElement)

/** A scrolling page that calls `onRefresh` when the user pulls it down at its top. */
export function PullToRefresh({ children, onRefresh, onScroll, className = '', ref }: PullToRefreshProps) {
  const [isRefreshing, setRefreshing] = useState(false)
  const start = useRef<{ x: number; y: number }>(undefined)
  const pulled = useRef(0)

  const pull = (element: HTMLElement, distance: number) => {
    pulled.current = distance
    element.toggleAttribute('data-pulling', start.current !== undefined)
    element.style.setProperty('--pull', `${distance}px`)
  }
  const onStart = ({ currentTarget, target, touches }: TouchEvent) => {
    const touch = touches[0]
    start.current =
      touches.length === 1 && touch && isAtTop(target as Element, currentTarget) && !isRefreshing
        ? { x: touch.clientX, y: touch.clientY }
        : undefined
  }
  const onMove = ({ currentTarget, touches }: TouchEvent<HTMLElement>) => {
    const touch = touches[0]
    if (!start.current || !touch) return
    const [across, down] = [touch.clientX - start.current.x, touch.clientY - start.current.y]
    const isPull = pulled.current > 0 || (down > 8 && down > Math.abs(across))
    if (isPull) pull(currentTarget, Math.max(0, Math.min(down / 2, MAX_DISTANCE)))
    else if (Math.abs(across) > 8 || down < 0) start.current = undefined
  }
  const onEnd = ({ currentTarget }: TouchEvent<HTMLElement>) => {
    start.current = undefined
    if (pulled.current < REFRESH_DISTANCE) return pull(currentTarget, 0)
    pull(currentTarget, REFRESH_DISTANCE)
    setRefreshing(true)
    void onRefresh().finally(() => {
      setRefreshing(false)
      pull(currentTarget, 0)
    })
  }

  // Only `overscroll-y`: with `overscroll-x` too, Chrome treats a horizontal swipe as its own back navigation.
  return (
    <div
      ref={ref}
      aria-busy={isRefreshing}
      onTouchStart={onStart}
      onTouchMove={onMove}
      onTouchEnd={onEnd}
      onTouchCancel={onEnd}
      onScroll={onScroll}
      className={`group/pull relative h-full overflow-y-auto overscroll-y-contain ${className}`}
    >
      {/* The animation is paused unless the page refreshes: outside the screen it costs as much as a visible one. */}
      <div
        aria-hidden
        className="absolute inset-x-0 -top-52 grid translate-y-(--pull,0px) place-items-center transition-[translate] duration-200 group-data-pulling/pull:transition-none group-aria-[busy=false]/pull:**:[animation-play-state:paused]!"
      >
        <MediumPulseLoadingIndicator />
      </div>
      <div
        ref={scrollAroundByKeys}
        className="min-h-full translate-y-(--pull,0px) transition-[translate] duration-200 group-data-pulling/pull:transition-none"
      >
        {children}
      </div>
    </div>
  )
}
