import type { Database } from './database'

/** One call of an edge function. The database has the owner's rights: the function checks the caller itself. */
interface EdgeCall {
  /** The JSON object that came along; empty when there was none. */
  readonly body: Readonly<Record<string, unknown>>
  readonly query: URLSearchParams
  readonly headers: Headers
  readonly userId: string | null
  readonly ip: string
  readonly database: Database
  /** The address under which this world is reached, without a slash at its end. */
  readonly baseUrl: string
}

/**
 * What `functions/<name>.ts` exports as `handle`. What it throws is answered with 500 and the error's message, unless the
 * database has refused something with a status of its own.
 */
export type EdgeFunction = (call: EdgeCall) => Promise<Response>

export const refuse = (status: number, message: string, details?: object): Response =>
  Response.json({ message, ...details }, { status })

/** PostgreSQL stores no NUL character. */
export const isText = (value: unknown): value is string =>
  typeof value === 'string' && value !== '' && !value.includes('\0')

export const isUuid = (value: unknown): value is string =>
  typeof value === 'string' && /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i.test(value)

/** What a transaction refuses, by its reason, and how the caller hears of it. */
export type Refusals = Readonly<Record<string, readonly [status: number, message: string, details?: object]>>

/** The answer to what the database has refused; everything else goes on as an error. */
export function refusalOf(error: unknown, refusals: Refusals): Response {
  const reason = (error as Error).message
  const refusal = refusals[reason]
  if (!refusal) throw error
  const [status, message, details] = refusal
  return refuse(status, message, { reason, ...details })
}
