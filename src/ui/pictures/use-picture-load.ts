import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'

import { logger } from '#/core/logger'

import type { QuorviImageRequest } from './image-request'
import { shouldRequestCors, recordFailure, recordSuccess, retryDelay, shouldRetry } from './load-history'

type LoadState = 'missing' | 'loading' | 'loaded' | 'failed'

const TIME_LIMIT = 30_000

/** Follows one picture. An `img` does not say why it failed, so every failure counts the same: a few more tries, then a rest. */
export function usePictureLoad({ resolvedUrl }: QuorviImageRequest, maxRetries: number) {
  const [state, setState] = useState<LoadState>(resolvedUrl === '' ? 'missing' : 'loading')
  const [attempt, setAttempt] = useState(() => ({ number: 0, withCors: shouldRequestCors(resolvedUrl) }))
  const retryCount = useRef(0)
  const retryTimer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const image = useRef<HTMLImageElement>(null)

  // A picture from the cache is there before the first paint and never shows its placeholder.
  useLayoutEffect(() => {
    if (image.current?.complete && image.current.naturalWidth > 0) setState('loaded')
  }, [])
  useEffect(() => () => clearTimeout(retryTimer.current), [])

  const tryAgain = (withCors = shouldRequestCors(resolvedUrl)) =>
    setAttempt((last) => ({ number: last.number + 1, withCors }))

  const fail = () => {
    // Too late, and then refused as well.
    if (retryTimer.current !== undefined) return
    logger.warning(`A picture did not load: ${resolvedUrl}`)
    // Many servers send pictures only for looking at, not for captures.
    if (attempt.withCors) return tryAgain(false)
    recordFailure(resolvedUrl)
    if (!shouldRetry(retryCount.current, maxRetries, resolvedUrl)) return setState('failed')
    retryCount.current += 1
    retryTimer.current = setTimeout(() => {
      retryTimer.current = undefined
      tryAgain()
    }, retryDelay(retryCount.current))
  }

  const giveUp = useEffectEvent(fail)
  useEffect(() => {
    if (state !== 'loading' || !image.current) return
    let timer: ReturnType<typeof setTimeout> | undefined
    // The browser leaves a picture far from the screen alone: its time runs from when it is seen.
    const observer = new IntersectionObserver((entries) => {
      if (!entries.some(({ isIntersecting }) => isIntersecting)) return
      observer.disconnect()
      timer = setTimeout(giveUp, TIME_LIMIT)
    })
    observer.observe(image.current)
    return () => {
      observer.disconnect()
      clearTimeout(timer)
    }
  }, [state, attempt])

  const onLoad = () => {
    clearTimeout(retryTimer.current)
    retryTimer.current = undefined
    recordSuccess(resolvedUrl, attempt.withCors)
    setState('loaded')
  }

  const startOver = () => {
    if (!shouldRetry(0, maxRetries, resolvedUrl)) return
    retryCount.current = 0
    setState('loading')
    tryAgain()
  }

  return { state, attempt, image, onLoad, onError: fail, startOver }
}
