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
 * A `fetch` for services that may let no web page read their answers: on a phone the request goes out beside the web
 * view. It sends texts and files, and what comes back is a text.
 */
export const nativeFetch = async (url: string, init?: RequestInit): Promise<Response> =>
  isNative() ? (await import('./phone')).send(url, init) : fetch(url, init)

/** A picture as a data URL, also from a server that lets no page read it: a phone gets it beside the web view. */
export async function fetchPicture(url: string): Promise<string> {
  if (!isNative()) throw new Error('A browser has no other way to a picture')
  return (await import('./phone')).fetchPicture(url)
}

const read = async (answer: Response): Promise<JsonResponse> => ({
  status: answer.status,
  body: await answer.json().catch(() => null),
})

export const getJson = async (url: string): Promise<JsonResponse> => read(await nativeFetch(url))

export async function postJson({ url, headers, body }: JsonPost): Promise<JsonResponse> {
  const init = { headers: { ...headers, 'Content-Type': 'application/json' }, body: JSON.stringify(body) }
  return read(await nativeFetch(url, { method: 'POST', ...init }))
}
