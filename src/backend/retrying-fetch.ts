import { logger } from '#/core/logger'
import { pause } from '#/core/pause'
import { TimeoutError, withTimeout } from '#/core/timeout'
import { Environment } from '#/platform/environment'
import { nativeFetch } from '#/platform/http'

import { BackendError } from './backend-error'
import { syncServerClock } from './server-clock'

/** The connection failed, not the server. */
const networkError = (message: string, cause?: unknown) =>
  new BackendError('NetworkError', { status: 0, body: message, cause })

const attempts = 3
/** The longest wait for an answer to begin, and for its next piece. */
const timeout = 30_000
/** Bytes that a weak connection sends in a millisecond: a film takes its time before any answer can begin. */
const slowest = 20

/**
 * Whether a request may go out again when its answer was lost: it reads, sets to a value, deletes, or adds what says by
 * itself that it is there already. Whoever asks for a session may ask again.
 */
const isRepeatable = ({ method = 'GET', headers }: RequestInit, url: string) =>
  ['GET', 'HEAD', 'OPTIONS', 'PATCH', 'DELETE'].includes(method.toUpperCase()) ||
  new Headers(headers).get('prefer')?.includes('resolution=') ||
  url.includes('grant_type=')

/** Tables and sign-in answer every web page; edge functions were written for a client that is none. */
const isFunction = (url: string) => url.includes('/functions/v1/')

/** One attempt. The time limit also ends the request itself, so that it does not go on unseen. */
async function sendOnce(url: string, init: RequestInit): Promise<Response> {
  const controller = new AbortController()
  const { signal } = init
  const stop = () => controller.abort(signal?.reason)
  signal?.addEventListener('abort', stop, { once: true })
  if (signal?.aborted) stop()
  const sentAt = Date.now()
  const limit = timeout + (init.body instanceof Blob ? init.body.size / slowest : 0)
  const request = (isFunction(url) ? nativeFetch : fetch)(url, { ...init, signal: controller.signal })
  try {
    const answer = await withTimeout(limit, request, `No answer after ${limit / 1_000} seconds`)
    syncServerClock(answer.headers.get('date'), sentAt, Date.now())
    // The backend speaks no HTML: this is a hotel's login page, or a gateway that did not reach it.
    if (answer.headers.get('content-type')?.startsWith('text/html')) {
      throw networkError(`Somebody else answered, with status ${answer.status}`)
    }
    return answer
  } catch (error) {
    controller.abort()
    throw error
  }
}

/** Piece by piece: a second stream around the first would cost a cheap phone as much as reading what is in it. */
async function readText(body: ReadableStream<Uint8Array>, url: string): Promise<string> {
  const reader = body.getReader()
  const decoder = new TextDecoder()
  let text = ''
  try {
    for (;;) {
      const { done, value } = await withTimeout(timeout, reader.read(), 'The answer fell silent')
      text += decoder.decode(value, { stream: !done })
      if (done) return text
    }
  } catch (error) {
    const message = error instanceof TimeoutError ? error.message : 'The answer broke off'
    logger.error(`${message}: ${url}`, error)
    reader.cancel(error).catch(() => undefined)
    throw networkError(message, error)
  }
}

/** The answer, whose text fails when it breaks off or falls silent. Nobody reads it in another way. */
function watchText(answer: Response, url: string): Response {
  const { body } = answer
  return body ? Object.assign(answer, { text: () => readText(body, url) }) : answer
}

/**
 * A `fetch` for phones on changing networks: it repeats what may be repeated, gives up on silence, and learns the
 * server's time. Without an answer of the backend it fails with a `NetworkError`.
 */
export async function retryingFetch(url: string, init: RequestInit = {}): Promise<Response> {
  for (let attempt = 1; ; attempt++) {
    try {
      return watchText(await sendOnce(url, init), url)
    } catch (cause) {
      if (init.signal?.aborted) throw cause
      logger.warning(`Attempt ${attempt} to reach ${url} failed`, cause)
      // Whoever has waited that long is not made to wait again.
      const isOver = attempt === attempts || cause instanceof TimeoutError || !isRepeatable(init, url)
      if (isOver) throw cause instanceof BackendError ? cause : networkError(String(cause), cause)
      await pause(200 * attempt ** 2 + Math.random() * 50)
    }
  }
}

/** The way to the backend for everything: in the name of whom the access token says, or of nobody in particular. */
export function fetchWithToken(token: string | undefined, url: string, init: RequestInit = {}): Promise<Response> {
  const headers = new Headers(init.headers)
  headers.set('apikey', Environment.supabaseAnonKey)
  headers.set('authorization', `Bearer ${token ?? Environment.supabaseAnonKey}`)
  return retryingFetch(url, { ...init, headers })
}
