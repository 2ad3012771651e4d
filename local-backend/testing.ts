import { createClient, type SupabaseClient } from '@supabase/supabase-js'
import { afterAll, inject } from 'vitest'

import { openWorld, type World } from './server/world'

/**
 * Opens a world for one test file: `const world = await openTestWorld()` at the top of the file. It is closed after the
 * last test.
 */
export async function openTestWorld(): Promise<World> {
  const world = await openWorld(inject('postgresFolder'))
  afterAll(() => world.close())
  return world
}

// The client requires it, and Node 20 has none.
globalThis.WebSocket ??= class {} as unknown as typeof WebSocket

/** Creates a Supabase client for a world, signed in as the user with this email, or signed out without one. */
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

/** Returns status and body of an edge function's response. The client itself returns no body for an error. */
export async function invoke(client: SupabaseClient, name: string, body?: object) {
  const { data, error, response } = await client.functions.invoke(name, { body })
  return { status: response?.status, body: error ? await response?.json() : data }
}

/** Creates an unsigned id token, which only the local backend accepts. */
export const createIdToken = (claims: object): string =>
  `local.${Buffer.from(JSON.stringify(claims)).toString('base64url')}`
