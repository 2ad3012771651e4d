/*
 * Drives a countdown from one state value, where undefined means that none is running.
 */
import { useEffect, useEffectEvent, useState } from 'react'

/** Counts the seconds down to 0, and calls `onEnd` one second later. */
export function useCountdown(onEnd: () => void) {
  const [secondsLeft, setSecondsLeft] = useState<number>()
  const tick = useEffectEvent((seconds: number) => {
    // Starting at 3 shows 3, 2, 1 and 0 for a second each, then clears the value and calls
    // `onEnd`.
    setSecondsLeft(seconds > 0 ? seconds - 1 : undefined)
    if (seconds === 0) onEnd()
  })
  useEffect(() => {
    if (secondsLeft === undefined) return
    const timer = setTimeout(() => tick(secondsLeft), 1000)
    return () => clearTimeout(timer)
  }, [secondsLeft])
  return { secondsLeft, start: setSecondsLeft, stop: () => setSecondsLeft(undefined) }
}
