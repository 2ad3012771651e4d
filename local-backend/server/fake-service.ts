import type { Hono } from 'hono'

import type { Database } from './database'

export interface FakeServiceWorld {
  readonly database: Database
  /** The address under which this world is reached, without a slash at its end. */
  readonly baseUrl: (request: Request) => string
  /** Calls our own backend, as the company's server would. */
  readonly call: (path: string, body: object) => Promise<Response>
}

/** What `fakes/<name>.ts` exports as `routes`: a stand-in for another company's service, at `/fakes/<name>`. */
export type FakeService = (world: FakeServiceWorld) => Hono
