import { notifyManager, QueryCache, QueryClient, type Query } from '@tanstack/react-query'

import { logger } from '#/core/logger'
import { errorReporter } from '#/platform/error-reporter'

import { onUserChange } from './session'

/** Who comes back soon finds what they left: how long it outlives its last watcher. */
export const TWO_MINUTES = 120_000

/** What is at hand as long as somebody stays signed in. */
export const UNTIL_SIGN_OUT = Infinity

/** As `staleTime`: what is kept is not good enough. Zero would be, after somebody has set the phone's clock back. */
export const ALWAYS_STALE = -Infinity

// Not after a timer: on a busy phone two taps come before it, and the second one would send everything once more.
notifyManager.setScheduler(queueMicrotask)

/**
 * Keeps what came from the backend, outside React. It asks only when told to, never twice by itself, and an attempt
 * without a network fails in place of waiting.
 */
export const queryClient = new QueryClient({
  queryCache: new QueryCache({
    // The one place where a failed read is told, however many screens show it.
    onError(error, query) {
      logger.error(`${query.queryKey.join(', ')} could not be had`, error)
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

/** What is shown on one page mostly fails together, for want of a network: one tap tries all of it again. */
export const refetchFailedQueries = (): Promise<void> =>
  queryClient.refetchQueries({ type: 'active', predicate: ({ state }) => state.status === 'error' })

/** Texts and flags change all the time and say little in a log. */
const isTelling = (value: unknown) => value !== null && !['undefined', 'string', 'boolean'].includes(typeof value)

/** Shows developers what each kept value was and has become. */
function logChanges(): void {
  const last = new WeakMap<Query, unknown>()
  queryClient.getQueryCache().subscribe(({ type, query }) => {
    if (type !== 'updated') return
    const [before, after] = [last.get(query), query.state.data]
    last.set(query, after)
    const name = String(query.queryKey[0])
    if (before === after || !isTelling(before) || !isTelling(after) || /locale/i.test(name)) return
    logger.debug(`${name} was`, before)
    logger.debug(`${name} is`, after)
  })
}
if (import.meta.env.DEV) logChanges()
