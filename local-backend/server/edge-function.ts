import type { Database } from './database'

/** One call of an edge function. The database has the owner's rights: the function checks the caller itself. */
export interface EdgeCall {
  /** The decoded JSON body; null when there was none. */
  readonly body: unknown
  readonly query: URLSearchParams
  readonly headers: Headers
  readonly userId: string | null
  readonly ip: string
  readonly database: Database
  /** The address under which this world is reached, without a slash at its end. */
  readonly baseUrl: string
}

/** What `functions/<name>.ts` exports as `handle`. One that throws answers 500 with the error's message. */
export type EdgeFunction = (call: EdgeCall) => Promise<Response>

export const refuse = (status: number, message: string, details?: object): Response =>
  Response.json({ message, ...details }, { status })
