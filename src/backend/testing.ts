import { vi } from 'vitest'

import { loadEnvironment } from '#/platform/environment'

import configuration from '../../config/local.json'
import { openTestWorld, createIdToken } from '../../local-backend/testing'
import { initializeSupabase, signInWithIdToken } from './session'

/** Like `localStorage`: `Object.keys` lists the entries. */
function memoryStorage() {
  const entries = Object.create({
    getItem: (key: string) => entries[key] ?? null,
    setItem: (key: string, value: string) => void (entries[key] = value),
    removeItem: (key: string) => void Reflect.deleteProperty(entries, key),
  }) as Record<string, string>
  return entries
}

interface Network {
  isCut: boolean
  /** Requests whose URL contains this reach the backend, but their responses are lost. */
  losesAnswerOf?: string
  /** Requests whose URL contains `url` only reach a faulty gateway, which responds with status 200 and this body. */
  gateway?: { readonly url: string; readonly body: string }
  readonly requests: string[]
}

/** Connects the calls of this test file to a local backend of its own. `network` can be cut and lists the requests. */
export async function openTestBackend() {
  const world = await openTestWorld()
  const network: Network = { isCut: false, requests: [] }
  vi.stubGlobal('localStorage', memoryStorage())
  vi.stubGlobal('fetch', async (input: RequestInfo | URL, init?: RequestInit) => {
    const request = new Request(input, init)
    network.requests.push(`${request.method} ${request.url.replace(configuration.supabase.url, '')}`)
    if (network.isCut) throw new TypeError('fetch failed')
    if (network.gateway && request.url.includes(network.gateway.url)) return new Response(network.gateway.body)
    const response = await world.fetch(request)
    if (network.losesAnswerOf && request.url.includes(network.losesAnswerOf)) throw new TypeError('fetch failed')
    return response
  })
  loadEnvironment(JSON.stringify(configuration))
  await initializeSupabase()
  return { world, network }
}

/** Returns Google's ID token for a seeded user, such as "rich@fans.test". */
export const idTokenOf = (email: string): string => createIdToken({ provider: 'google', sub: email, email })

/** Signs in as a seeded user. Resolves to the user id. */
export const signInAs = (email: string): Promise<string> => signInWithIdToken('google', { idToken: idTokenOf(email) })
