import type { FunctionsError } from '@supabase/functions-js'
import type { PostgrestClient, PostgrestSingleResponse } from '@supabase/postgrest-js'

import { BackendError, decoded } from './backend-error'
import { getSupabaseClient } from './client'
import { networkErrorText } from './retry-http'
import { accessToken } from './session'

/** A session that cannot be renewed stops the call here, where it still is an error of its own. */
async function requireSession(): Promise<void> {
  try {
    await accessToken()
  } catch (cause) {
    const body = cause instanceof Error ? cause.message : String(cause)
    throw new BackendError('AuthSessionMissingException', { status: 0, body, cause })
  }
}

/** Reads or writes tables: `query((db) => db.from('vote').select('id,title').eq('id', 3))` answers the rows. */
export async function query<Data>(
  build: (db: PostgrestClient) => PromiseLike<PostgrestSingleResponse<Data>>,
): Promise<Data> {
  const { rest } = getSupabaseClient()
  await requireSession()
  const answer = await build(rest)
  if (!answer.error) return answer.data
  const { status, statusText, error } = answer
  const isLost = status === 0 || statusText === networkErrorText
  throw new BackendError(isLost ? 'NetworkError' : 'PostgrestException', { status, body: error, cause: error })
}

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
}

/** Calls an edge function in the name of whoever is signed in. */
export async function invokeFunction(name: string, options: FunctionOptions = {}): Promise<unknown> {
  const { query: parameters, body, headers, timeout } = options
  const { functions } = getSupabaseClient()
  await requireSession()
  const path = parameters ? `${name}?${String(new URLSearchParams(parameters))}` : name
  const answer = await functions.invoke<unknown>(path, { body: body as Record<string, unknown>, headers, timeout })
  if (answer.error === null) return answer.data
  const { response, error: cause } = answer as { response?: Response; error: FunctionsError }
  // Without an answer the error only wraps what went wrong on the way.
  if (!response) throw new BackendError('NetworkError', { status: 0, body: String(cause.context), cause })
  const kind = response.headers.has('x-error-type') ? 'NetworkError' : 'FunctionException'
  throw new BackendError(kind, { status: response.status, body: decoded(await response.text()), cause })
}
