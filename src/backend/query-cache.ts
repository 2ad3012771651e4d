// Helpers for the TanStack Query cache: fetch fresh data, update cached data.
import type { FetchQueryOptions, QueryKey } from '@tanstack/react-query'

import { logger } from '#/core/logger'
import { withTimeout } from '#/core/timeout'

import { ALWAYS_STALE, queryClient } from './query-client'

type Provider<Value, Key extends QueryKey> = FetchQueryOptions<Value, Error, Value, Key>

/** Fetches data that has just changed. A request in flight is cancelled: its response may be stale. */
export async function fetchFresh<Value, Key extends QueryKey>(provider: Provider<Value, Key>): Promise<Value> {
  await queryClient.cancelQueries({ queryKey: provider.queryKey })
  return queryClient.fetchQuery({ ...provider, staleTime: ALWAYS_STALE })
}

/** Fetches data that the user is about to rely on. Resolves to `fallback` if it fails or takes over 4 s. */
export async function fetchFreshOr<Value, Key extends QueryKey, Fallback>(
  provider: Provider<Value, Key>,
  fallback: Fallback,
): Promise<Value | Fallback> {
  const name = String(provider.queryKey[0])
  try {
    const request = queryClient.fetchQuery({ ...provider, staleTime: ALWAYS_STALE })
    return await withTimeout(4_000, request, `${name} timed out`)
  } catch (error) {
    logger.warning(`${name} failed or timed out, using the fallback`, error)
    return fallback
  }
}

/** Updates cached data wherever it is shown. Cancels a request in flight, whose response would revert the change. */
export function updateCached<Value, Key extends QueryKey>(
  { queryKey }: Provider<Value, Key>,
  change: (cached: Value) => Value,
): void {
  const cached = queryClient.getQueryData<Value>(queryKey)
  // The first fetch goes on.
  if (cached === undefined) return
  void queryClient.cancelQueries({ queryKey })
  queryClient.setQueryData<Value>(queryKey, change(cached))
}
