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

/**
 * A `fetch` for services that may let no web page read their answers: on a phone the request goes out beside the web
 * view. What is sent and what comes back are texts.
 */
export const directFetch = async (url: string, init?: RequestInit): Promise<Response> =>
  isNative() ? (await import('./phone')).send(url, init) : fetch(url, init)

async function askForJson(url: string, init?: RequestInit): Promise<Answer> {
  const answer = await directFetch(url, init)
  return { status: answer.status, body: await answer.json().catch(() => null) }
}

export const getJson = (url: string): Promise<Answer> => askForJson(url)

export const postJson = ({ url, headers, body }: JsonPost): Promise<Answer> =>
  askForJson(url, {
    method: 'POST',
    headers: { ...headers, 'Content-Type': 'application/json' },
    body: JSON.stringify(body),
  })
