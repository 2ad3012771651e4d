import { PostgrestClient, type PostgrestSingleResponse } from '@supabase/postgrest-js'

import { Environment } from '#/platform/environment'

import { BackendError } from './backend-error'
import type { Rows } from './read-each'
import { fetchAs } from './retrying-fetch'
import { freshSession, liveSession, renewedSession, type Session } from './session'

type Way = (url: string, init?: RequestInit) => Promise<Response>

/** Hears how far a session has come that the backend no longer took. */
export type OnRenewal = (phase: 'refresh_started' | 'refresh_succeeded' | 'refresh_failed') => void

/** The way out in the name of whoever is signed in now. A session that the backend refuses is renewed once. */
export async function wayOfPerson(onRenewal?: OnRenewal): Promise<Way> {
  const owner = await freshSession()
  return async (url, init) => {
    const answer = await fetchAs(owner?.access_token, url, init)
    if (answer.status !== 401 || !owner) return answer
    onRenewal?.('refresh_started')
    const next = await renewedSession(owner).catch(() => null)
    onRenewal?.(next ? 'refresh_succeeded' : 'refresh_failed')
    return next ? fetchAs(next.access_token, url, init) : answer
  }
}

export const wayOfAnyone: Way = (url, init) => fetchAs(undefined, url, init)

/** The way out for what waits for no session: in the person's name while theirs is good, else in nobody's. */
const wayAtHand: Way = async (url, init) => {
  const token = liveSession()?.access_token
  const answer = await fetchAs(token, url, init)
  return token && answer.status === 401 ? wayOfAnyone(url, init) : answer
}

/** What a table answers: a list can only be read row by row. */
type Answer<Data> = Data extends readonly (infer Json)[] ? Rows<Json> : Data

type Question<Data> = (db: PostgrestClient) => PromiseLike<PostgrestSingleResponse<Data>>

async function ask<Data>(build: Question<Data>, way: Way): Promise<Answer<Data>> {
  const address = `${Environment.supabaseUrl}/rest/v1`
  const answer = await build(new PostgrestClient(address, { fetch: way as typeof fetch, retry: false }))
  if (!answer.error) return answer.data as Answer<Data>
  const { status, error } = answer
  throw new BackendError(status === 0 ? 'NetworkError' : 'PostgrestException', { status, body: error, cause: error })
}

/** Reads or writes tables: `query((db) => db.from('vote').select('id,title').eq('id', 3))` answers the rows, for `readEach`. */
export const query = async <Data>(build: Question<Data>): Promise<Answer<Data>> => ask(build, await wayOfPerson())

/** The same in the name of somebody who has just left. */
export const queryAs =
  ({ access_token: token }: Session) =>
  <Data>(build: Question<Data>): Promise<Answer<Data>> =>
    ask(build, (url, init) => fetchAs(token, url, init))

/**
 * Reads what everybody may read, whatever has become of the person's session. Some rules show it to members alone, so
 * whoever is signed in asks as themselves.
 */
export const publicQuery = <Data>(build: Question<Data>): Promise<Answer<Data>> => ask(build, wayAtHand)

/** Runs a procedure of the database; the arguments go by name. */
export const callProcedure = (name: string, args: Readonly<Record<string, unknown>> = {}): Promise<unknown> =>
  query<unknown>((db) => db.rpc(name, args))
