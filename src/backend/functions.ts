/*
 * Calls edge functions through `FunctionsClient` and turns its error results into a
 * `BackendError`, so that callers can tell a function's refusal from a connection that failed. The
 * `fetch` handed to the client decides in whose name the request goes out. When the answer says
 * that the account is deleted, the sign-out starts on its own and the caller gets the error
 * without waiting for it.
 */
import { FunctionsClient, type FunctionsError } from '@supabase/functions-js'

import { logger } from '#/core/logger'
import { Environment } from '#/platform/environment'

import { BackendError, parseJsonOrText, isAccountDeleted } from './backend-error'
import { anonymousFetch, createUserFetch, type OnSessionRefresh } from './postgrest'
import { currentUserId, signOut } from './session'

interface FunctionOptions {
  /** Sent as JSON. */
  readonly body?: object
  /**
   * Encoded and appended to the name: `votes` with `{ page: '2' }` is called as `votes?page=2`.
   */
  readonly query?: Readonly<Record<string, string>>
  readonly headers?: Readonly<Record<string, string>>
  /** In milliseconds. */
  readonly timeout?: number
  /** Sends no access token. */
  readonly isAnonymous?: boolean
  /**
   * Has no effect together with `isAnonymous`, which sends without a session.
   */
  readonly onRenewal?: OnSessionRefresh
}

/** A deleted account does not stay signed in. */
function signOutOfDeletedAccount(error: BackendError, userId: string | null): void {
  // Somebody else may have signed in while the request was under way, and their session must
  // survive a late answer to the user before.
  if (userId !== currentUserId() || !isAccountDeleted(error)) return
  signOut().catch((cause: unknown) => logger.error('Signing out of a deleted account failed', cause))
}

/** Calls an edge function as the signed-in user. Rejects with a `BackendError`. */
export async function invokeFunction(name: string, options: FunctionOptions = {}): Promise<unknown> {
  const { query: parameters, body, headers, timeout, isAnonymous, onRenewal } = options
  // Noted before anything is awaited, so that it names the user who made the call.
  const userId = currentUserId()
  const send = isAnonymous ? anonymousFetch : await createUserFetch(onRenewal)
  const functions = new FunctionsClient(`${Environment.supabaseUrl}/functions/v1`, {
    customFetch: send as typeof fetch,
  })
  const path = parameters ? `${name}?${String(new URLSearchParams(parameters))}` : name
  const result = await functions.invoke<unknown>(path, { body: body as Record<string, unknown>, headers, timeout })
  if (result.error === null) return result.data
  const { response, error: cause } = result as { response?: Response; error: FunctionsError }
  // Without a response the error only wraps its cause.
  if (!response) throw new BackendError('NetworkError', { status: 0, body: String(cause.context ?? cause), cause })
  // The client leaves the body of a refused request unread, so it can still be read here, once.
  const responseBody = parseJsonOrText(await response.text())
  const failure = new BackendError('FunctionException', { status: response.status, body: responseBody, cause })
  signOutOfDeletedAccount(failure, userId)
  throw failure
}
