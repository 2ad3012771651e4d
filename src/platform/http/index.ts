import { isNative } from '#/platform/runtime'

export interface JsonResponse {
  readonly status: number
  readonly body: unknown
}

interface JsonPost {
  readonly url: string
  readonly headers: Readonly<Record<string, string>>
  readonly body: object
}

/**
 * A `fetch` for services that may lack CORS headers: phones send a native request. The body can be text or a file, and the
 * response is text.
 */
export const nativeFetch = async (url: string, init?: RequestInit): Promise<Response> =>
  isNative() ? (await import('./phone')).send(url, init) : fetch(url, init)

/** Fetches an image as a data URL by a native request, which needs no CORS headers. Rejects in a browser. */
export async function fetchPicture(url: string): Promise<string> {
  if (!isNative()) throw new Error('A browser cannot send native requests')
  return (await import('./phone')).fetchPicture(url)
}

const parse = async (response: Response): Promise<JsonResponse> => ({
  status: response.status,
  body: await response.json().catch(() => null),
})

export const getJson = async (url: string): Promise<JsonResponse> => parse(await nativeFetch(url))

export async function postJson({ url, headers, body }: JsonPost): Promise<JsonResponse> {
  const init = { headers: { ...headers, 'Content-Type': 'application/json' }, body: JSON.stringify(body) }
  return parse(await nativeFetch(url, { method: 'POST', ...init }))
}
