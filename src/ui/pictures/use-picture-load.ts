import { useEffect, useLayoutEffect, useRef, useState, type SyntheticEvent } from 'react'

import { logger } from '#/core/logger'

import type { QuorviImageRequest } from './image-request'
import { recordFailure, retryDelay, shouldRetry } from './load-history'

type LoadState = 'loading' | 'loaded' | 'refused' | 'unreachable'

/** Follows one picture: it is asked for again a few times when no answer came, and not when the answer was no. */
export function usePictureLoad({ resolvedUrl, isForeign }: QuorviImageRequest, maxRetries: number) {
  const [state, setState] = useState<LoadState>(resolvedUrl === '' ? 'refused' : 'loading')
  const [attempt, setAttempt] = useState({ number: 0, withCors: true })
  const retryCount = useRef(0)
  const retryTimer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const image = useRef<HTMLImageElement>(null)

  // A picture from the cache is there before the first paint and never shows its placeholder.
  useLayoutEffect(() => {
    if (image.current?.complete && image.current.naturalWidth > 0) setState('loaded')
  }, [])
  useEffect(() => () => clearTimeout(retryTimer.current), [])

  const tryAgain = (withCors = true) => setAttempt((last) => ({ number: last.number + 1, withCors }))

  const onError = (event: SyntheticEvent<HTMLImageElement>) => {
    logger.warning(`A picture did not load: ${resolvedUrl}`)
    if (wasRefused(event.currentTarget.currentSrc)) return setState('refused')
    // Other people's servers often send pictures only for looking at, not for captures.
    if (isForeign && attempt.withCors) return tryAgain(false)
    recordFailure(resolvedUrl)
    if (!shouldRetry(retryCount.current, maxRetries, resolvedUrl)) return setState('unreachable')
    retryCount.current += 1
    retryTimer.current = setTimeout(() => tryAgain(attempt.withCors), retryDelay(retryCount.current))
  }

  const startOver = () => {
    retryCount.current = 0
    setState('loading')
    tryAgain()
  }

  return { state, attempt, image, onLoad: () => setState('loaded'), onError, startOver }
}

/** An `img` does not say why it failed; the browser's own notes on the transfer do. */
function wasRefused(address: string): boolean {
  const transfer = performance.getEntriesByName(address, 'resource').at(-1) as PerformanceResourceTiming | undefined
  return (transfer?.responseStatus ?? 0) >= 400
}
