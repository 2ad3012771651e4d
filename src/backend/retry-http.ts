import { formatDateTime, now } from '#/core/date-time'
import { logger } from '#/core/logger'
import { withTimeLimit } from '#/core/time-limit'

import { learnServerTime } from './server-clock'

/** The connection failed, not the server. */
export class NetworkError extends Error {
  override readonly name = 'NetworkError'
}

interface Options {
  /** Attempts in all, for a request that changes nothing. */
  readonly maxRetries?: number
  /** The longest wait for an answer to begin, and for its next piece. */
  readonly requestTimeout?: number
  readonly bodyInactivityTimeout?: number
  readonly random?: () => number
}

export const networkErrorText = 'Network Error'

const isIdempotent = (method: string) => ['GET', 'HEAD', 'OPTIONS'].includes(method.toUpperCase())

const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))

/** One attempt. The time limit also ends the request itself, so that it does not go on unseen. */
async function sendOnce(
  input: RequestInfo | URL,
  init: RequestInit,
  signal: AbortSignal | null | undefined,
  limit: number,
): Promise<Response> {
  const controller = new AbortController()
  const stop = () => controller.abort(signal?.reason)
  signal?.addEventListener('abort', stop, { once: true })
  if (signal?.aborted) stop()
  const sentAt = Date.now()
  const request = fetch(input, { ...init, signal: controller.signal })
  try {
    const answer = await withTimeLimit(limit, request, `Request timed out after ${limit / 1_000} seconds`)
    learnServerTime(answer.headers.get('date'), sentAt, Date.now())
    return answer
  } catch (error) {
    controller.abort()
    throw error
  }
}

/** These answers have no content, and a browser refuses to make them anew with a body, even an empty one. */
const withoutContent = [204, 205, 304]

/** The answer, whose body fails when it breaks off or falls silent. */
function watchBody(response: Response, url: string, limit: number): Response {
  if (!response.body || withoutContent.includes(response.status)) return response
  const reader = response.body.getReader()
  const fail = (message: string, error: unknown) => {
    logger.error(`${message}: ${url}`, error)
    void reader.cancel(error).catch(() => {})
    return new NetworkError(message, { cause: error })
  }
  const body = new ReadableStream<Uint8Array>({
    async pull(controller) {
      let isSilent = false
      const timer = setTimeout(() => {
        isSilent = true
        controller.error(fail(`Response body timed out after ${limit / 1_000}s of inactivity`, undefined))
      }, limit)
      try {
        const { done, value } = await reader.read()
        if (isSilent) return
        if (done) controller.close()
        else controller.enqueue(value)
      } catch (error) {
        if (!isSilent) controller.error(fail(`Stream processing error: ${String(error)}`, error))
      } finally {
        clearTimeout(timer)
      }
    },
    cancel: (reason) => reader.cancel(reason),
  })
  const { status, statusText, headers } = response
  return new Response(body, { status, statusText, headers })
}

function networkErrorResponse(error: unknown): Response {
  const kind = error instanceof Error ? error.name : 'Unknown'
  return Response.json(
    { error: error instanceof Error ? error.message : 'Unknown network error' },
    {
      status: 500,
      statusText: networkErrorText,
      headers: { 'X-Error-Type': kind, 'X-Error-Time': formatDateTime(now()) },
    },
  )
}

/**
 * A `fetch` for phones on changing networks: it repeats what changes nothing, gives up on silence, and answers a lost
 * connection as a failure of the server, with status 500. Only a request that its caller ends fails.
 */
export function retryingFetch(options: Options = {}): typeof fetch {
  const { maxRetries = 3, requestTimeout = 30_000, bodyInactivityTimeout = 30_000, random = Math.random } = options
  return async (input, init = {}) => {
    const request = input instanceof Request ? input : undefined
    const url = input instanceof Request ? input.url : input.toString()
    const signal = init.signal ?? request?.signal
    const attempts = isIdempotent(init.method ?? request?.method ?? 'GET') ? maxRetries : 1
    for (let attempt = 1; ; attempt++) {
      if (attempt > 1) logger.debug(`Request attempt ${attempt}/${maxRetries} to ${url}`)
      try {
        return watchBody(await sendOnce(input, init, signal, requestTimeout), url, bodyInactivityTimeout)
      } catch (cause) {
        if (signal?.aborted) throw cause
        const isLate = cause instanceof Error && cause.name === 'TimeoutError'
        const error = isLate ? cause : new NetworkError(`Network connection error: ${String(cause)}`, { cause })
        logger.warning(`Attempt ${attempt} to reach ${url} failed`, error)
        if (attempt === attempts) {
          logger.error(`All retry attempts failed for ${url}`)
          return networkErrorResponse(error)
        }
        await pause(200 * attempt ** 2 + Math.round(random() * 50))
      }
    }
  }
}
