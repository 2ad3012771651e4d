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
}

/** What `functions/<name>.ts` exports as `handle`. One that throws answers 500 with the error's message. */
export type EdgeFunction = (call: EdgeCall) => Promise<Response>
