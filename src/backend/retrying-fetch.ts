// HTTP client of the backend: timeouts, retries of idempotent requests, server time.
import { logger } from '#/core/logger'
import { pause } from '#/core/pause'
import { TimeoutError, withTimeout } from '#/core/timeout'
import { Environment } from '#/platform/environment'
import { nativeFetch } from '#/platform/http'

import { BackendError } from './backend-error'
import { syncServerClock } from './server-clock'
import type { UploadInit } from './upload-with-progress'

const networkError = (message: string, cause?: unknown) =>
  new BackendError('NetworkError', { status: 0, body: message, cause })

const MAX_ATTEMPTS = 3
/** In milliseconds, for the response headers and for each chunk of the body. */
const TIMEOUT = 30_000
/** In bytes per millisecond, on a slow connection. The timeout of an upload grows with its size. */
const MIN_UPLOAD_SPEED = 20

/**
 * Whether the request can be sent again after a lost response. A POST cannot, except an upsert ("Prefer: resolution=…")
 * and the request for a session.
 */
const isIdempotent = ({ method = 'GET', headers }: RequestInit, url: string) =>
  ['GET', 'HEAD', 'OPTIONS', 'PATCH', 'DELETE'].includes(method.toUpperCase()) ||
  new Headers(headers).get('prefer')?.includes('resolution=') ||
  url.includes('grant_type=')

/** Edge functions may lack CORS headers, so phones call them by a native request. */
const isFunction = (url: string) => url.includes('/functions/v1/')

/** One attempt. The timeout also aborts the request. */
async function sendOnce(url: string, init: UploadInit): Promise<Response> {
  const controller = new AbortController()
  const { signal } = init
  const stop = () => controller.abort(signal?.reason)
  signal?.addEventListener('abort', stop, { once: true })
  if (signal?.aborted) stop()
  const sentAt = Date.now()
  const limit = TIMEOUT + (init.body instanceof Blob ? init.body.size / MIN_UPLOAD_SPEED : 0)
  const { send = isFunction(url) ? nativeFetch : fetch } = init
  const request = send(url, { ...init, signal: controller.signal })
  try {
    const response = await withTimeout(limit, request, `No response after ${limit / 1_000} s`)
    syncServerClock(response.headers.get('date'), sentAt, Date.now())
    // The backend never sends HTML. This is a captive portal or a gateway that did not reach it.
    if (response.headers.get('content-type')?.startsWith('text/html')) {
      throw networkError(`HTML with status ${response.status}: not the backend's response`)
    }
    return response
  } catch (error) {
    controller.abort()
    throw error
  }
}

/**
 * Reads the body with a timeout for each chunk. Not by a `TransformStream`, which would cost a low-end phone as much time
 * as parsing the text.
 */
async function readText(body: ReadableStream<Uint8Array>, url: string): Promise<string> {
  const reader = body.getReader()
  const decoder = new TextDecoder()
  let text = ''
  try {
    for (;;) {
      const { done, value } = await withTimeout(TIMEOUT, reader.read(), 'The response stalled')
      text += decoder.decode(value, { stream: !done })
      if (done) return text
    }
  } catch (error) {
    const message = error instanceof TimeoutError ? error.message : 'The response was interrupted'
    logger.error(`${message}: ${url}`, error)
    reader.cancel(error).catch(() => undefined)
    throw networkError(message, error)
  }
}

/** Adds the timeout to `text()`, the only method by which responses are read. */
function withBodyTimeout(response: Response, url: string): Response {
  const { body } = response
  return body ? Object.assign(response, { text: () => readText(body, url) }) : response
}

/**
 * A `fetch` for phones on changing networks: retries idempotent requests, aborts stalled ones and syncs the server clock.
 * Rejects with a `NetworkError` if there is no response from the backend.
 */
export async function retryingFetch(url: string, init: UploadInit = {}): Promise<Response> {
  for (let attempt = 1; ; attempt++) {
    try {
      return withBodyTimeout(await sendOnce(url, init), url)
    } catch (cause) {
      if (init.signal?.aborted) throw cause
      logger.warning(`Attempt ${attempt} to reach ${url} failed`, cause)
      // No retry after a timeout: the user has waited long enough.
      const isLast = attempt === MAX_ATTEMPTS || cause instanceof TimeoutError || !isIdempotent(init, url)
      if (isLast) throw cause instanceof BackendError ? cause : networkError(String(cause), cause)
      await pause(200 * attempt ** 2 + Math.random() * 50)
    }
  }
}

/** Every request to the backend goes through here. Without a token it is anonymous. */
export function fetchWithToken(token: string | undefined, url: string, init: UploadInit = {}): Promise<Response> {
  const headers = new Headers(init.headers)
  headers.set('apikey', Environment.supabaseAnonKey)
  headers.set('authorization', `Bearer ${token ?? Environment.supabaseAnonKey}`)
  return retryingFetch(url, { ...init, headers })
}
