import type { FetchQueryOptions, QueryKey } from '@tanstack/react-query'

import { logger } from '#/core/logger'
import { withTimeLimit } from '#/core/time-limit'

import { ASK_ANEW, queryClient } from './query-client'

type Provider<Value, Key extends QueryKey> = FetchQueryOptions<Value, Error, Value, Key>

/** Reads what has changed: an answer that is on its way may be from before. */
export async function readAnew<Value, Key extends QueryKey>(provider: Provider<Value, Key>): Promise<Value> {
  await queryClient.cancelQueries({ queryKey: provider.queryKey })
  return queryClient.fetchQuery({ ...provider, staleTime: ASK_ANEW })
}

/** Reads what somebody is about to be promised. They wait a moment for it, and then go on with `otherwise`. */
export async function readSoon<Value, Key extends QueryKey, Otherwise>(
  provider: Provider<Value, Key>,
  otherwise: Otherwise,
): Promise<Value | Otherwise> {
  const name = String(provider.queryKey[0])
  try {
    const answer = queryClient.fetchQuery({ ...provider, staleTime: ASK_ANEW })
    return await withTimeLimit(4_000, answer, `${name} did not answer soon`)
  } catch (error) {
    logger.warning(`Somebody goes on without ${name}`, error)
    return otherwise
  }
}

/** Changes what is known, wherever it is shown. What is on its way was asked for before, and would take it back. */
export function changeKnown<Value, Key extends QueryKey>(
  { queryKey }: Provider<Value, Key>,
  change: (known: Value) => Value,
): void {
  const known = queryClient.getQueryData<Value>(queryKey)
  // Whoever has nothing yet goes on waiting.
  if (known === undefined) return
  void queryClient.cancelQueries({ queryKey })
  queryClient.setQueryData<Value>(queryKey, change(known))
}
