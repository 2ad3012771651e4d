import { CapacitorHttp, type HttpResponse } from '@capacitor/core'

/** In milliseconds. Without it the phone would wait for ever, long after everybody else has given up. */
const patience = 30_000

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
  const answer = CapacitorHttp.request({
    url,
    method: method ?? 'GET',
    headers: Object.fromEntries(new Headers(headers)),
    data: body,
    connectTimeout: patience,
    readTimeout: patience,
  })
  return toResponse(await (signal ? Promise.race([answer, aborted(signal)]) : answer))
}
