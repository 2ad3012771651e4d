import { isNative } from '#/platform/runtime'

export interface Answer {
  readonly status: number
  readonly body: unknown
}

export interface JsonPost {
  readonly url: string
  readonly headers: Readonly<Record<string, string>>
  readonly body: object
}

const read = async (answer: Response): Promise<Answer> => ({
  status: answer.status,
  body: await answer.json().catch(() => null),
})

// For services that let no web page read their answers: on a phone the request goes out beside the web view.

export const getJson = async (url: string): Promise<Answer> =>
  isNative() ? (await import('./phone')).get(url) : read(await fetch(url))

export async function postJson({ url, headers, body }: JsonPost): Promise<Answer> {
  const request = { url, headers: { ...headers, 'Content-Type': 'application/json' }, body }
  if (isNative()) return (await import('./phone')).post(request)
  return read(await fetch(url, { method: 'POST', headers: request.headers, body: JSON.stringify(body) }))
}
