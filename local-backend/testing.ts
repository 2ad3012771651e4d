import { afterAll, inject } from 'vitest'

import { openWorld, type World } from './server/world'

/** A world for this test file alone: `const world = await openTestWorld()` at the top of the file; closed at its end. */
export async function openTestWorld(): Promise<World> {
  const world = await openWorld(inject('postgresFolder'))
  afterAll(() => world.close())
  return world
}
