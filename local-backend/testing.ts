import { createClient, type SupabaseClient } from '@supabase/supabase-js'
import { afterAll, inject } from 'vitest'

import { openWorld, type World } from './server/world'

/**
 * A world for this test file alone: `const world = await openTestWorld()` at the top of the file; closed at its end.
 */
export async function openTestWorld(): Promise<World> {
  const world = await openWorld(inject('postgresFolder'))
  afterAll(() => world.close())
  return world
}

// The client asks for one when it is made, and Node 20 has none.
globalThis.WebSocket ??= class {} as unknown as typeof WebSocket

/** The official client on a world: signed out, or as the person with this address and the password "fan". */
export async function clientOf(world: World, email?: string): Promise<SupabaseClient> {
  const client = createClient('http://local', 'public-key', {
    auth: { persistSession: false, autoRefreshToken: false },
    global: { fetch: (input, init) => world.fetch(new Request(input, init)) },
  })
  if (!email) return client
  const { error } = await client.auth.signInWithPassword({ email, password: 'fan' })
  if (error) throw error
  return client
}

/** What an edge function answers, also where the client would throw. */
export async function invoke(client: SupabaseClient, name: string, body?: object) {
  const { data, error, response } = await client.functions.invoke(name, { body })
  return { status: response?.status, body: error ? await response?.json() : data }
}

/** What a provider says of a person; nobody has to sign it on one machine. */
export const writeIdToken = (person: object): string =>
  `local.${Buffer.from(JSON.stringify(person)).toString('base64url')}`
