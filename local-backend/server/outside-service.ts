import type { Hono } from 'hono'

import type { Database } from './database'

export interface OutsideWorld {
  readonly database: Database
  /** The address under which this world is reached, without a slash at its end. */
  readonly baseUrl: (request: Request) => string
  /** Calls our own backend, as the company's server would. */
  readonly call: (path: string, body: object) => Promise<Response>
}

/** What `outside/<name>.ts` exports as `routes`: a stand-in for another company's service, at `/outside/<name>`. */
export type OutsideService = (world: OutsideWorld) => Hono
