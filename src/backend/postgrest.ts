import { PostgrestClient, type PostgrestSingleResponse } from '@supabase/postgrest-js'

import { asJsonObject } from '#/core/json'
import { Environment } from '#/platform/environment'

import { BackendError } from './backend-error'
import type { RawRows } from './parse-rows'
import { fetchWithToken } from './retrying-fetch'
import { validSession, unexpiredSession, refreshSession, type Session } from './session'
import type { UploadInit } from './upload-with-progress'

type Fetch = (url: string, init?: UploadInit) => Promise<Response>

/** Called when a request refreshes the session after a 401. */
export type OnSessionRefresh = (phase: 'refresh_started' | 'refresh_succeeded' | 'refresh_failed') => void

/** Returns a `fetch` with the signed-in user's access token. On 401 it refreshes the session and retries once. */
export async function createUserFetch(onRenewal?: OnSessionRefresh): Promise<Fetch> {
  const owner = await validSession()
  return async (url, init) => {
    const response = await fetchWithToken(owner?.access_token, url, init)
    if (response.status !== 401 || !owner) return response
    onRenewal?.('refresh_started')
    const next = await refreshSession(owner).catch(() => null)
    onRenewal?.(next ? 'refresh_succeeded' : 'refresh_failed')
    return next ? fetchWithToken(next.access_token, url, init) : response
  }
}

export const anonymousFetch: Fetch = (url, init) => fetchWithToken(undefined, url, init)

/** Uses the access token if it is valid. Never waits for a session refresh: after a 401 it retries anonymously. */
const publicFetch: Fetch = async (url, init) => {
  const token = unexpiredSession()?.access_token
  const response = await fetchWithToken(token, url, init)
  return token && response.status === 401 ? anonymousFetch(url, init) : response
}

/** Whether the body is a list of rows, or one row with any of the selected columns. */
function hasRows(body: string, columns: string): boolean {
  if (body.startsWith('[')) return true
  const row = asJsonObject(body)
  return row !== undefined && (columns.includes('*') || Object.keys(row).some((name) => columns.includes(name)))
}

/**
 * Rejects a response without the requested rows. A faulty gateway may respond with status 200 and an empty body, text or
 * JSON of its own. Also rejects errors without a body, because the client takes one with status 404 for a success.
 */
const requireRows =
  (send: Fetch): Fetch =>
  async (url, init) => {
    const response = await send(url, init)
    const columns = new URL(url).searchParams.get('select')
    const readText = response.text.bind(response)
    return Object.assign(response, {
      async text() {
        const body = await readText()
        // A write that selects no columns has an empty response.
        const isComplete = response.ok ? columns === null || hasRows(body, columns) : body !== ''
        if (!isComplete) throw new TypeError("Not the backend's response")
        return body
      },
    })
  }

/** Rows stay unparsed until `parseRows`, which skips invalid ones. */
type QueryResult<Data> = Data extends readonly (infer Json)[] ? RawRows<Json> : Data

type BuildQuery<Data> = (db: PostgrestClient) => PromiseLike<PostgrestSingleResponse<Data>>

async function runQuery<Data>(build: BuildQuery<Data>, send: Fetch): Promise<QueryResult<Data>> {
  const url = `${Environment.supabaseUrl}/rest/v1`
  const response = await build(new PostgrestClient(url, { fetch: requireRows(send) as typeof fetch, retry: false }))
  if (!response.error) return response.data as QueryResult<Data>
  const { status, error } = response
  // The client wraps a gateway's text in an object. Only the backend's own errors have a code.
  const body = error.code === undefined ? error.message : error
  throw new BackendError(status === 0 ? 'NetworkError' : 'PostgrestException', { status, body, cause: error })
}

/** Runs a PostgREST query as the signed-in user: `query((db) => db.from('vote').select('id,title').eq('id', 3))`. */
export const query = async <Data>(build: BuildQuery<Data>): Promise<QueryResult<Data>> =>
  runQuery(build, await createUserFetch())

/** Runs a query as a user who has just signed out. */
export const queryAs =
  ({ access_token: token }: Session) =>
  <Data>(build: BuildQuery<Data>): Promise<QueryResult<Data>> =>
    runQuery(build, (url, init) => fetchWithToken(token, url, init))

/**
 * Reads public data, whatever the state of the session. A signed-in user's token is sent all the same, because some
 * policies show rows to members only.
 */
export const publicQuery = <Data>(build: BuildQuery<Data>): Promise<QueryResult<Data>> => runQuery(build, publicFetch)

/** Calls a database function with named arguments. */
export const rpc = (name: string, args: Readonly<Record<string, unknown>> = {}): Promise<unknown> =>
  query<unknown>((db) => db.rpc(name, args))
