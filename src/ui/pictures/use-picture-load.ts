import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'

import { logger } from '#/core/logger'

import type { QuorviImageRequest } from './image-request'
import { shouldRequestCors, recordFailure, recordSuccess, retryDelay, shouldRetry } from './load-history'

type LoadState = 'missing' | 'loading' | 'loaded' | 'failed'

/** In milliseconds. */
const TIMEOUT = 30_000

/** Tracks the loading of one image and retries it. An `img` does not say why it failed, so all failures are treated alike. */
export function usePictureLoad({ resolvedUrl }: QuorviImageRequest, maxRetries: number) {
  const [state, setState] = useState<LoadState>(resolvedUrl === '' ? 'missing' : 'loading')
  const [attempt, setAttempt] = useState(() => ({ number: 0, withCors: shouldRequestCors(resolvedUrl) }))
  const retryCount = useRef(0)
  const retryTimer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const image = useRef<HTMLImageElement>(null)

  // An image from the browser's cache is complete before the first paint, so its placeholder is never shown.
  useLayoutEffect(() => {
    if (image.current?.complete && image.current.naturalWidth > 0) setState('loaded')
  }, [])
  useEffect(() => () => clearTimeout(retryTimer.current), [])

  const retry = (withCors = shouldRequestCors(resolvedUrl)) =>
    setAttempt((last) => ({ number: last.number + 1, withCors }))

  const handleFailure = () => {
    // A retry is scheduled already: both the timeout and an `error` event can report the same attempt.
    if (retryTimer.current !== undefined) return
    logger.warning(`Loading an image failed: ${resolvedUrl}`)
    // Many servers send no CORS headers. Their images can be shown but not captured.
    if (attempt.withCors) return retry(false)
    recordFailure(resolvedUrl)
    if (!shouldRetry(retryCount.current, maxRetries, resolvedUrl)) return setState('failed')
    retryCount.current += 1
    retryTimer.current = setTimeout(() => {
      retryTimer.current = undefined
      retry()
    }, retryDelay(retryCount.current))
  }

  const handleTimeout = useEffectEvent(handleFailure)
  useEffect(() => {
    if (state !== 'loading' || !image.current) return
    let timer: ReturnType<typeof setTimeout> | undefined
    // The browser does not load images far from the viewport, so the timeout starts when the image gets into view.
    const observer = new IntersectionObserver((entries) => {
      if (!entries.some(({ isIntersecting }) => isIntersecting)) return
      observer.disconnect()
      timer = setTimeout(handleTimeout, TIMEOUT)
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
    retry()
  }

  return { state, attempt, image, onLoad, onError: handleFailure, startOver }
}
