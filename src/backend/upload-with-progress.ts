import { TimeoutError } from '#/core/timeout'

/** In milliseconds without progress. */
const TIMEOUT = 60_000

export interface UploadInit extends RequestInit {
  /** Receives the uploaded share, from 0 to 1. */
  readonly onProgress?: (sent: number) => void
  /** Used instead of `fetch`. Passed by the callers that upload, so that the first screen does not load this file. */
  readonly send?: (url: string, init: UploadInit) => Promise<Response>
}

/** A `fetch` by `XMLHttpRequest`, because `fetch` does not report the progress of an upload. */
export const uploadWithProgress = (url: string, { method = 'POST', headers, body, signal, onProgress }: UploadInit) =>
  new Promise<Response>((resolve, reject) => {
    const request = new XMLHttpRequest()
    request.open(method, url)
    new Headers(headers).forEach((value, name) => request.setRequestHeader(name, value))
    const startedAt = performance.now()
    // The browser counts the timeout from the start of the request, so each progress event extends it.
    const extendTimeout = () => (request.timeout = performance.now() - startedAt + TIMEOUT)
    extendTimeout()
    request.upload.addEventListener('progress', ({ loaded, total }) => {
      extendTimeout()
      onProgress?.(loaded / total)
    })
    request.addEventListener('load', () => {
      const type = request.getResponseHeader('content-type') ?? ''
      resolve(new Response(request.responseText || null, { status: request.status, headers: { 'content-type': type } }))
    })
    request.addEventListener('error', () => reject(new TypeError('The upload failed')))
    request.addEventListener('timeout', () => reject(new TimeoutError('The upload stalled')))
    request.addEventListener('abort', () => reject(new DOMException('The upload was cancelled', 'AbortError')))
    signal?.addEventListener('abort', () => request.abort(), { once: true })
    if (signal?.aborted) request.abort()
    else request.send(body as XMLHttpRequestBodyInit)
  })
