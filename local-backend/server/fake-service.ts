import type { Hono } from 'hono'

import type { Database } from './database'

export interface FakeServiceWorld {
  readonly database: Database
  /** Returns the URL of this world, without a trailing slash. */
  readonly baseUrl: (request: Request) => string
  /** Sends a request to our backend, as the server of the real service does. */
  readonly call: (path: string, body: object) => Promise<Response>
}

/** `fakes/<name>.ts` exports one as `routes`. It replaces an external service, at `/fakes/<name>`. */
export type FakeService = (world: FakeServiceWorld) => Hono
