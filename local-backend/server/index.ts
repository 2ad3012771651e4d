/*
 * Starts one PostgreSQL server and opens worlds on it through its folder; `stop` ends the server
 * that all of them share.
 */
import { startPostgres } from './postgres'
import { openWorld, type World } from './world'

export type { Database } from './database'
export type { World } from './world'

/** A PostgreSQL server with any number of worlds. */
interface LocalBackend {
  openWorld(): Promise<World>
  stop(): Promise<void>
}

export async function startBackend(): Promise<LocalBackend> {
  const postgres = await startPostgres()
  return { openWorld: () => openWorld(postgres.folder), stop: () => postgres.stop() }
}
