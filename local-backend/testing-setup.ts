import type { TestProject } from 'vitest/node'

import { startPostgres } from './server/postgres'

declare module 'vitest' {
  export interface ProvidedContext {
    postgresFolder: string
  }
}

/** One PostgreSQL server for the whole run; the first file that opens a world lays out the schema. */
export default async function setup(project: TestProject): Promise<() => Promise<void>> {
  const postgres = await startPostgres()
  project.provide('postgresFolder', postgres.folder)
  return () => postgres.stop()
}
