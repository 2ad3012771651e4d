import { useEffect, useEffectEvent, useState } from 'react'

const MOVING = 260
const STAYING = 1000

interface VoteGapTooltipProps {
  readonly message: string
  readonly onFinished: () => void
}

/** A bubble between the first two rows, clear of the numbers of both. It goes by itself after a moment. */
export function VoteGapTooltip({ message, onFinished }: VoteGapTooltipProps) {
  const [isLeaving, setLeaving] = useState(false)
  const handleFinished = useEffectEvent(onFinished)
  useEffect(() => {
    const leaving = setTimeout(() => setLeaving(true), MOVING + STAYING)
    const finished = setTimeout(() => handleFinished(), MOVING + STAYING + MOVING)
    return () => {
      clearTimeout(leaving)
      clearTimeout(finished)
    }
  }, [])
  return (
    <span
      role="status"
      className={`pointer-events-none absolute -top-21 right-10 z-1 max-w-240 rounded-12 bg-black px-10 py-5 text-10 font-semibold text-white shadow-[0_2px_8px_#00000040] transition-[opacity,translate] duration-260 ease-out after:absolute after:top-full after:right-14 after:border-x-6 after:border-t-6 after:border-x-transparent after:border-t-black starting:translate-y-[40%] starting:opacity-0 ${isLeaving ? 'translate-y-[40%] opacity-0' : ''}`}
    >
      {message}
    </span>
  )
}
