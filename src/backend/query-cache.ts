import type { FetchQueryOptions, QueryKey } from '@tanstack/react-query'

import { logger } from '#/core/logger'
import { withTimeout } from '#/core/timeout'

import { ALWAYS_STALE, queryClient } from './query-client'

type Provider<Value, Key extends QueryKey> = FetchQueryOptions<Value, Error, Value, Key>

/** Reads what has changed: an answer that is on its way may be from before. */
export async function fetchFresh<Value, Key extends QueryKey>(provider: Provider<Value, Key>): Promise<Value> {
  await queryClient.cancelQueries({ queryKey: provider.queryKey })
  return queryClient.fetchQuery({ ...provider, staleTime: ALWAYS_STALE })
}

/** Reads what somebody is about to be promised. They wait a moment for it, and then go on with `otherwise`. */
export async function fetchFreshOr<Value, Key extends QueryKey, Otherwise>(
  provider: Provider<Value, Key>,
  otherwise: Otherwise,
): Promise<Value | Otherwise> {
  const name = String(provider.queryKey[0])
  try {
    const answer = queryClient.fetchQuery({ ...provider, staleTime: ALWAYS_STALE })
    return await withTimeout(4_000, answer, `${name} did not answer soon`)
  } catch (error) {
    logger.warning(`Somebody goes on without ${name}`, error)
    return otherwise
  }
}

/** Changes what is known, wherever it is shown. What is on its way was asked for before, and would take it back. */
export function updateCached<Value, Key extends QueryKey>(
  { queryKey }: Provider<Value, Key>,
  change: (known: Value) => Value,
): void {
  const known = queryClient.getQueryData<Value>(queryKey)
  // Whoever has nothing yet goes on waiting.
  if (known === undefined) return
  void queryClient.cancelQueries({ queryKey })
  queryClient.setQueryData<Value>(queryKey, change(known))
}
