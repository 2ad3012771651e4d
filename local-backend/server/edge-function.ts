import type { Database } from './database'

/** One call of an edge function. `database` bypasses row level security: the function checks permissions itself. */
interface EdgeCall {
  /** Empty if the request has no JSON object. */
  readonly body: Readonly<Record<string, unknown>>
  readonly query: URLSearchParams
  readonly headers: Headers
  readonly userId: string | null
  readonly ip: string
  readonly database: Database
  /** The URL of this world, without a trailing slash. */
  readonly baseUrl: string
}

/**
 * `functions/<name>.ts` exports one as `handle`. An exception becomes a response with status 500, or the status of a
 * database error whose code sets one ("PT403").
 */
export type EdgeFunction = (call: EdgeCall) => Promise<Response>

export const errorResponse = (status: number, message: string, details?: object): Response =>
  Response.json({ message, ...details }, { status })

/** Non-empty, and storable: PostgreSQL text cannot contain NUL. */
export const isText = (value: unknown): value is string =>
  typeof value === 'string' && value !== '' && !value.includes('\0')

export const isUuid = (value: unknown): value is string =>
  typeof value === 'string' && /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i.test(value)

/** The error responses for what SQL functions raise, by message. */
export type Rejections = Readonly<Record<string, readonly [status: number, message: string, details?: object]>>

/** Returns the response for an error that an SQL function has raised. Rethrows any other error. */
export function rejectionResponse(error: unknown, rejections: Rejections): Response {
  const reason = (error as Error).message
  const rejection = rejections[reason]
  if (!rejection) throw error
  const [status, message, details] = rejection
  return errorResponse(status, message, { reason, ...details })
}
