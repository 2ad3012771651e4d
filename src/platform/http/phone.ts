import { CapacitorHttp, type HttpResponse } from '@capacitor/core'

import { toBase64 } from '#/core/data-url'

/** In milliseconds. Without it the phone would wait for ever, long after everybody else has given up. */
const timeout = 30_000
/** The end of a file is still on its way when the phone begins to wait. */
const patienceForFiles = 60_000

/** The phone reads JSON by itself, whatever it is asked for. */
function toResponse({ status, headers, data }: HttpResponse): Response {
  const isJson = new Headers(headers).get('content-type')?.includes('application/json')
  // Some answers may have no content, not even an empty text.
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
  const timeLimit = isFile ? patienceForFiles : timeout
  const answer = CapacitorHttp.request({
    url,
    method: method ?? 'GET',
    headers: Object.fromEntries(new Headers(headers)),
    ...(isFile ? { data: await toBase64(body), dataType: 'file' } : { data: body }),
    connectTimeout: timeLimit,
    readTimeout: timeLimit,
  })
  return toResponse(await (signal ? Promise.race([answer, aborted(signal)]) : answer))
}

export async function fetchPicture(url: string): Promise<string> {
  const limits = { connectTimeout: timeout, readTimeout: timeout }
  const { status, headers, data } = await CapacitorHttp.request({ url, method: 'GET', responseType: 'blob', ...limits })
  if (status !== 200) throw new Error(`No picture at ${url}: ${status}`)
  // Android breaks it into lines.
  return `data:${new Headers(headers).get('content-type')};base64,${String(data).replaceAll('\n', '')}`
}
