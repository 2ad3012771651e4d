import { QueryCache, QueryClient } from '@tanstack/react-query'

import { logger } from '#/core/logger'

/**
 * Keeps what came from the backend, outside React. It asks only when told to, never twice by itself, and an attempt
 * without a network fails in place of waiting.
 */
export const queryClient = new QueryClient({
  queryCache: new QueryCache({
    onError: (error, query) => logger.error(`${query.queryKey.join(', ')} could not be had`, error),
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
