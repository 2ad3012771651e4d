import { useEffect, useState } from 'react'

/** Rounds up, as users expect: 10 until a whole second has passed. `elapsed` is in milliseconds. */
export const remainingSeconds = (seconds: number, elapsed: number) => Math.max(0, Math.ceil(seconds - elapsed / 1_000))

/** Counts down from `seconds`. Ignores later changes of the argument. */
export function useRemainingSeconds(seconds: number): number {
  const [total] = useState(seconds)
  const [remaining, setRemaining] = useState(total)
  useEffect(() => {
    const start = performance.now()
    const timer = setInterval(() => {
      // A timer may fire slightly early. Without the 50 ms, the last number would then stay for another second.
      const left = remainingSeconds(total, performance.now() - start + 50)
      setRemaining(left)
      if (left === 0) clearInterval(timer)
    }, 1_000)
    return () => clearInterval(timer)
  }, [total])
  return remaining
}
