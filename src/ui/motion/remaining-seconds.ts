import { useEffect, useState } from 'react'

/** The whole seconds that are left after some time, counted as a person reads them: 10 until one has passed. */
export const remainingSeconds = (seconds: number, elapsed: number) => Math.max(0, Math.ceil(seconds - elapsed / 1_000))

/** Counts down from `seconds`; a later change of it is ignored. */
export function useRemainingSeconds(seconds: number): number {
  const [total] = useState(seconds)
  const [remaining, setRemaining] = useState(total)
  useEffect(() => {
    const start = performance.now()
    const timer = setInterval(() => {
      // A timer may fire a touch early, which must not cost a whole second.
      const left = remainingSeconds(total, performance.now() - start + 50)
      setRemaining(left)
      if (left === 0) clearInterval(timer)
    }, 1_000)
    return () => clearInterval(timer)
  }, [total])
  return remaining
}
