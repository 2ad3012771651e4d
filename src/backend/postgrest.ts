import { PostgrestClient, type PostgrestSingleResponse } from '@supabase/postgrest-js'

import { Environment } from '#/platform/environment'

import { BackendError } from './backend-error'
import type { RawRows } from './parse-rows'
import { fetchWithToken } from './retrying-fetch'
import { validSession, unexpiredSession, refreshSession, type Session } from './session'

type Fetch = (url: string, init?: RequestInit) => Promise<Response>

/** Hears how far a session has come that the backend no longer took. */
export type OnSessionRefresh = (phase: 'refresh_started' | 'refresh_succeeded' | 'refresh_failed') => void

/** The way out in the name of whoever is signed in now. A session that the backend refuses is renewed once. */
export async function createUserFetch(onRenewal?: OnSessionRefresh): Promise<Fetch> {
  const owner = await validSession()
  return async (url, init) => {
    const answer = await fetchWithToken(owner?.access_token, url, init)
    if (answer.status !== 401 || !owner) return answer
    onRenewal?.('refresh_started')
    const next = await refreshSession(owner).catch(() => null)
    onRenewal?.(next ? 'refresh_succeeded' : 'refresh_failed')
    return next ? fetchWithToken(next.access_token, url, init) : answer
  }
}

export const anonymousFetch: Fetch = (url, init) => fetchWithToken(undefined, url, init)

/** The way out for what waits for no session: in the person's name while theirs is good, else in nobody's. */
const publicFetch: Fetch = async (url, init) => {
  const token = unexpiredSession()?.access_token
  const answer = await fetchWithToken(token, url, init)
  return token && answer.status === 401 ? anonymousFetch(url, init) : answer
}

/** What a table answers: a list can only be read row by row. */
type QueryResult<Data> = Data extends readonly (infer Json)[] ? RawRows<Json> : Data

type BuildQuery<Data> = (db: PostgrestClient) => PromiseLike<PostgrestSingleResponse<Data>>

async function runQuery<Data>(build: BuildQuery<Data>, way: Fetch): Promise<QueryResult<Data>> {
  const address = `${Environment.supabaseUrl}/rest/v1`
  const answer = await build(new PostgrestClient(address, { fetch: way as typeof fetch, retry: false }))
  if (!answer.error) return answer.data as QueryResult<Data>
  const { status, error } = answer
  throw new BackendError(status === 0 ? 'NetworkError' : 'PostgrestException', { status, body: error, cause: error })
}

/** Reads or writes tables: `query((db) => db.from('vote').select('id,title').eq('id', 3))` answers the rows, for `parseRows`. */
export const query = async <Data>(build: BuildQuery<Data>): Promise<QueryResult<Data>> =>
  runQuery(build, await createUserFetch())

/** The same in the name of somebody who has just left. */
export const queryAs =
  ({ access_token: token }: Session) =>
  <Data>(build: BuildQuery<Data>): Promise<QueryResult<Data>> =>
    runQuery(build, (url, init) => fetchWithToken(token, url, init))

/**
 * Reads what everybody may read, whatever has become of the person's session. Some rules show it to members alone, so
 * whoever is signed in asks as themselves.
 */
export const publicQuery = <Data>(build: BuildQuery<Data>): Promise<QueryResult<Data>> => runQuery(build, publicFetch)

/** Runs a procedure of the database; the arguments go by name. */
export const rpc = (name: string, args: Readonly<Record<string, unknown>> = {}): Promise<unknown> =>
  query<unknown>((db) => db.rpc(name, args))
