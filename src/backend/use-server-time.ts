import { useEffect, useReducer } from 'react'

import type { DateTime } from '#/core/date-time'
import { onResume } from '#/platform/runtime'

import { serverNow } from './server-clock'

/** A phone that has slept may not count the time in its timers. */
const MAX_DELAY = 60_000

/**
 * The present time by the backend's clock, for everything that begins and ends by it: whoever draws by this time is
 * drawn again as soon as one of the moments has come.
 */
export function useServerTime(moments: readonly (DateTime | null | undefined)[]): DateTime {
  const [turns, turn] = useReducer((count: number) => count + 1, 0)
  const time = serverNow()
  const next = Math.min(...moments.map((moment) => moment?.micros ?? 0).filter((micros) => micros > time.micros))
  useEffect(() => {
    if (next === Infinity) return
    let timer: ReturnType<typeof setTimeout>
    const look = () => {
      clearTimeout(timer)
      const rest = Math.ceil((next - serverNow().micros) / 1_000)
      if (rest <= 0) turn()
      else timer = setTimeout(look, Math.min(rest, MAX_DELAY))
    }
    look()
    const stop = onResume(look)
    return () => {
      clearTimeout(timer)
      stop()
    }
  }, [next, turns])
  return time
}
