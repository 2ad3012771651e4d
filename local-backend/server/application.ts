import { Hono } from 'hono'

import type { Database } from './database'

export interface Surroundings {
  readonly database: Database
  /** Seconds that a new access token lives. */
  tokenLife(): number
}

export function application(_world: Surroundings): Hono['fetch'] {
  return new Hono().fetch
}
