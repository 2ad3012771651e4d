import { useEffect, useEffectEvent, useState } from 'react'

/** Counts the seconds down to one, leaves one more without a number, and then runs. */
export function useCountdown(run: () => void) {
  const [secondsLeft, setSecondsLeft] = useState<number>()
  const tick = useEffectEvent((seconds: number) => {
    setSecondsLeft(seconds > 0 ? seconds - 1 : undefined)
    if (seconds === 0) run()
  })
  useEffect(() => {
    if (secondsLeft === undefined) return
    const timer = setTimeout(() => tick(secondsLeft), 1000)
    return () => clearTimeout(timer)
  }, [secondsLeft])
  return { secondsLeft, start: setSecondsLeft, stop: () => setSecondsLeft(undefined) }
}
