import { CapacitorHttp, type HttpResponse } from '@capacitor/core'

import { toBase64 } from '#/core/data-url'

/** In milliseconds. The plug-in's default is to wait forever. */
const TIMEOUT = 30_000
/** Longer, because it begins while the end of the file is still being sent. */
const FILE_TIMEOUT = 60_000

/** The plug-in always parses JSON, so this serialises it again. */
function toResponse({ status, headers, data }: HttpResponse): Response {
  const isJson = new Headers(headers).get('content-type')?.includes('application/json')
  // For some status codes `Response` throws if there is a body, even an empty one.
  const body = data === '' ? null : isJson ? JSON.stringify(data) : (data as string)
  return new Response(body, { status, headers })
}

const aborted = (signal: AbortSignal) =>
  new Promise<never>((_, reject) => {
    signal.addEventListener('abort', () => reject(signal.reason as Error), { once: true })
  })

export async function send(url: string, { method, headers, body, signal }: RequestInit = {}): Promise<Response> {
  signal?.throwIfAborted()
  const isFile = body instanceof Blob
  const timeout = isFile ? FILE_TIMEOUT : TIMEOUT
  const response = CapacitorHttp.request({
    url,
    method: method ?? 'GET',
    headers: Object.fromEntries(new Headers(headers)),
    ...(isFile ? { data: await toBase64(body), dataType: 'file' } : { data: body }),
    connectTimeout: timeout,
    readTimeout: timeout,
  })
  return toResponse(await (signal ? Promise.race([response, aborted(signal)]) : response))
}

export async function fetchPicture(url: string): Promise<string> {
  const limits = { connectTimeout: TIMEOUT, readTimeout: TIMEOUT }
  const { status, headers, data } = await CapacitorHttp.request({ url, method: 'GET', responseType: 'blob', ...limits })
  if (status !== 200) throw new Error(`Fetching the image ${url} failed with status ${status}`)
  // Android inserts line breaks into Base64.
  return `data:${new Headers(headers).get('content-type')};base64,${String(data).replaceAll('\n', '')}`
}
