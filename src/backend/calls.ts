import { FunctionsClient, type FunctionsError } from '@supabase/functions-js'
import { PostgrestClient, type PostgrestSingleResponse } from '@supabase/postgrest-js'

import { logger } from '#/core/logger'
import { Environment } from '#/platform/environment'

import { BackendError, decoded } from './backend-error'
import { fetchAs } from './retrying-fetch'
import { currentUserId, freshSession, renewedSession, signOut } from './session'

type Way = (url: string, init?: RequestInit) => Promise<Response>

/** The way out in the name of whoever is signed in now. A session that the backend refuses is renewed once. */
export async function wayOfPerson(): Promise<Way> {
  const owner = await freshSession()
  return async (url, init) => {
    const answer = await fetchAs(owner?.access_token, url, init)
    if (answer.status !== 401 || !owner) return answer
    const next = await renewedSession(owner).catch(() => null)
    return next ? fetchAs(next.access_token, url, init) : answer
  }
}

const wayOfAnyone: Way = (url, init) => fetchAs(undefined, url, init)

type Question<Data> = (db: PostgrestClient) => PromiseLike<PostgrestSingleResponse<Data>>

async function ask<Data>(build: Question<Data>, way: Way): Promise<Data> {
  const address = `${Environment.supabaseUrl}/rest/v1`
  const answer = await build(new PostgrestClient(address, { fetch: way as typeof fetch, retry: false }))
  if (!answer.error) return answer.data
  const { status, error } = answer
  throw new BackendError(status === 0 ? 'NetworkError' : 'PostgrestException', { status, body: error, cause: error })
}

/** Reads or writes tables: `query((db) => db.from('vote').select('id,title').eq('id', 3))` answers the rows. */
export const query = async <Data>(build: Question<Data>): Promise<Data> => ask(build, await wayOfPerson())

/** Reads what everybody may read, whatever has become of the person's session. */
export const publicQuery = <Data>(build: Question<Data>): Promise<Data> => ask(build, wayOfAnyone)

/** Runs a procedure of the database; the arguments go by name. */
export const callProcedure = (name: string, args: Readonly<Record<string, unknown>> = {}): Promise<unknown> =>
  query<unknown>((db) => db.rpc(name, args))

export interface FunctionOptions {
  /** An object goes as JSON; texts, bytes and forms as they are. */
  readonly body?: string | Blob | ArrayBuffer | FormData | object
  readonly query?: Readonly<Record<string, string>>
  readonly headers?: Readonly<Record<string, string>>
  /** Milliseconds. */
  readonly timeout?: number
  /** Does not say who asks. */
  readonly isAnonymous?: boolean
}

/** Whose account is gone does not stay signed in. */
function leaveDeletedAccount({ body }: BackendError, userId: string | null): void {
  if (userId !== currentUserId() || !JSON.stringify(body).includes('ACCOUNT_DELETED')) return
  signOut().catch((error: unknown) => logger.error('Somebody without an account is still signed in', error))
}

/** Calls an edge function, in the name of whoever is signed in unless the options say otherwise. */
export async function invokeFunction(name: string, options: FunctionOptions = {}): Promise<unknown> {
  const { query: parameters, body, headers, timeout, isAnonymous } = options
  const userId = currentUserId()
  const way = isAnonymous ? wayOfAnyone : await wayOfPerson()
  const functions = new FunctionsClient(`${Environment.supabaseUrl}/functions/v1`, { customFetch: way as typeof fetch })
  const path = parameters ? `${name}?${String(new URLSearchParams(parameters))}` : name
  const answer = await functions.invoke<unknown>(path, { body: body as Record<string, unknown>, headers, timeout })
  if (answer.error === null) return answer.data
  const { response, error: cause } = answer as { response?: Response; error: FunctionsError }
  // Without an answer the error only wraps what went wrong on the way.
  if (!response) throw new BackendError('NetworkError', { status: 0, body: String(cause.context ?? cause), cause })
  const said = decoded(await response.text())
  const failure = new BackendError('FunctionException', { status: response.status, body: said, cause })
  leaveDeletedAccount(failure, userId)
  throw failure
}
