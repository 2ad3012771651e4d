import { FunctionsClient, type FunctionsError } from '@supabase/functions-js'

import { logger } from '#/core/logger'
import { Environment } from '#/platform/environment'

import { BackendError, parseJsonOrText, isAccountDeleted } from './backend-error'
import { anonymousFetch, createUserFetch, type OnSessionRefresh } from './postgrest'
import { currentUserId, signOut } from './session'

interface FunctionOptions {
  /** Goes as JSON. */
  readonly body?: object
  readonly query?: Readonly<Record<string, string>>
  readonly headers?: Readonly<Record<string, string>>
  /** Milliseconds. */
  readonly timeout?: number
  /** Does not say who asks. */
  readonly isAnonymous?: boolean
  readonly onRenewal?: OnSessionRefresh
}

/** Whose account is gone does not stay signed in. */
function leaveDeletedAccount(error: BackendError, userId: string | null): void {
  if (userId !== currentUserId() || !isAccountDeleted(error)) return
  signOut().catch((cause: unknown) => logger.error('Somebody without an account is still signed in', cause))
}

/** Calls an edge function, in the name of whoever is signed in unless the options say otherwise. */
export async function invokeFunction(name: string, options: FunctionOptions = {}): Promise<unknown> {
  const { query: parameters, body, headers, timeout, isAnonymous, onRenewal } = options
  const userId = currentUserId()
  const way = isAnonymous ? anonymousFetch : await createUserFetch(onRenewal)
  const functions = new FunctionsClient(`${Environment.supabaseUrl}/functions/v1`, { customFetch: way as typeof fetch })
  const path = parameters ? `${name}?${String(new URLSearchParams(parameters))}` : name
  const answer = await functions.invoke<unknown>(path, { body: body as Record<string, unknown>, headers, timeout })
  if (answer.error === null) return answer.data
  const { response, error: cause } = answer as { response?: Response; error: FunctionsError }
  // Without an answer the error only wraps what went wrong on the way.
  if (!response) throw new BackendError('NetworkError', { status: 0, body: String(cause.context ?? cause), cause })
  const said = parseJsonOrText(await response.text())
  const failure = new BackendError('FunctionException', { status: response.status, body: said, cause })
  leaveDeletedAccount(failure, userId)
  throw failure
}
