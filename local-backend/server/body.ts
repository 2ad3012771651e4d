import { HttpError } from './http-error'

export const isObject = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** Parses the body as a JSON object. Throws a response with status 400 if it is none. */
export async function objectOf(request: Request): Promise<Record<string, unknown>> {
  const body: unknown = await request.json().catch(() => undefined)
  if (isObject(body)) return body
  throw new HttpError(400, { message: 'The body must be a JSON object' })
}
