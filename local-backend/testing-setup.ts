import type { TestProject } from 'vitest/node'

import { startPostgres } from './server/postgres'

declare module 'vitest' {
  export interface ProvidedContext {
    postgresFolder: string
  }
}

/** Starts one PostgreSQL server for the whole test run. The first file that opens a world creates the schema. */
export default async function setup(project: TestProject): Promise<() => Promise<void>> {
  const postgres = await startPostgres()
  project.provide('postgresFolder', postgres.folder)
  return () => postgres.stop()
}
