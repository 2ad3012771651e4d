import { notifyManager, QueryCache, QueryClient, type Query } from '@tanstack/react-query'

import { logger } from '#/core/logger'
import { errorReporter } from '#/platform/error-reporter'

import { onUserChange } from './session'

/** As `gcTime`: a user who returns to the page soon finds its data. */
export const TWO_MINUTES = 120_000

/** As `gcTime`: the data stays cached until the user signs out. */
export const UNTIL_SIGN_OUT = Infinity

/** As `staleTime`: always fetches. With 0, cached data would count as fresh after the phone's clock was set back. */
export const ALWAYS_STALE = -Infinity

// The default is a timer. On a busy phone a second tap can come before it and send the request again.
notifyManager.setScheduler(queueMicrotask)

/**
 * Caches the backend's data outside React. It neither refetches nor retries on its own, and a request without a network
 * fails at once instead of waiting for the connection.
 */
export const queryClient = new QueryClient({
  queryCache: new QueryCache({
    // Reports a failed query once, however many screens show it.
    onError(error, query) {
      logger.error(`${query.queryKey.join(', ')} failed`, error)
      void errorReporter.captureException(error)
    },
  }),
  defaultOptions: {
    queries: {
      staleTime: Infinity,
      gcTime: 1_000,
      retry: false,
      refetchOnWindowFocus: false,
      refetchOnReconnect: false,
      networkMode: 'always',
    },
    mutations: { networkMode: 'always' },
  },
})

onUserChange((_, before) => {
  if (before !== null) queryClient.removeQueries({ predicate: ({ queryKey }) => queryKey.includes(before) })
})

/** The queries of a page mostly fail together, because there is no network. One tap retries all of them. */
export const refetchFailedQueries = (): Promise<void> =>
  queryClient.refetchQueries({ type: 'active', predicate: ({ state }) => state.status === 'error' })

/** Strings and booleans change often and say little in a log. */
const isWorthLogging = (value: unknown) => value !== null && !['undefined', 'string', 'boolean'].includes(typeof value)

/** Logs each change of cached data in development. */
function logChanges(): void {
  const last = new WeakMap<Query, unknown>()
  queryClient.getQueryCache().subscribe(({ type, query }) => {
    if (type !== 'updated') return
    const [before, after] = [last.get(query), query.state.data]
    last.set(query, after)
    const name = String(query.queryKey[0])
    if (before === after || !isWorthLogging(before) || !isWorthLogging(after) || /locale/i.test(name)) return
    logger.debug(`${name} was`, before)
    logger.debug(`${name} is`, after)
  })
}
if (import.meta.env.DEV) logChanges()
