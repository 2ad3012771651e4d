import { Failure } from './failure'

export const isObject = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** The body as a JSON object; anything else is the caller's mistake. */
export async function objectOf(request: Request): Promise<Record<string, unknown>> {
  const body: unknown = await request.json().catch(() => undefined)
  if (isObject(body)) return body
  throw new Failure(400, { message: 'The body must be a JSON object' })
}
