import { useEffect, useReducer } from 'react'

import type { DateTime } from '#/core/date-time'
import { onResume } from '#/platform/runtime'

import { serverNow } from './server-clock'

/** In milliseconds. Timers may pause while the phone sleeps. */
const MAX_DELAY = 60_000

/**
 * Returns the server time, and re-renders the component when one of the moments has come: the start or end of a vote or a
 * promotion.
 */
export function useServerTime(moments: readonly (DateTime | null | undefined)[]): DateTime {
  const [renders, render] = useReducer((count: number) => count + 1, 0)
  const time = serverNow()
  const next = Math.min(...moments.map((moment) => moment?.micros ?? 0).filter((micros) => micros > time.micros))
  useEffect(() => {
    if (next === Infinity) return
    let timer: ReturnType<typeof setTimeout>
    const check = () => {
      clearTimeout(timer)
      const rest = Math.ceil((next - serverNow().micros) / 1_000)
      if (rest <= 0) render()
      else timer = setTimeout(check, Math.min(rest, MAX_DELAY))
    }
    check()
    const stop = onResume(check)
    return () => {
      clearTimeout(timer)
      stop()
    }
  }, [next, renders])
  return time
}
