import { infiniteQueryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { currentUserId } from '#/backend/session'
import { withTimeLimit } from '#/core/time-limit'
import { CurrencyHistoryPageModel } from '#/models/currency-history'
import type { WalletCurrency } from '#/models/wallet-summary'

const timeLimit = 6_000

async function fetchPage(currency: WalletCurrency, cursor: string | null): Promise<CurrencyHistoryPageModel> {
  const wishes = { p_currency: currency, p_cursor: cursor, p_limit: 20 }
  const ask = (signal: AbortSignal) => query((db) => db.rpc('get_currency_history', wishes).abortSignal(signal))
  return CurrencyHistoryPageModel.fromJson(await withTimeLimit(timeLimit, ask, 'The candy history did not answer'))
}

/** Every movement of one candy, page after page; an entry that comes twice because new ones push it on shows once. */
export const currencyHistoryProvider = (currency: WalletCurrency, userId = currentUserId()) =>
  infiniteQueryOptions({
    queryKey: ['currencyHistoryProvider', currency, userId],
    queryFn: ({ pageParam }) => fetchPage(currency, pageParam),
    initialPageParam: null as string | null,
    getNextPageParam: ({ nextCursor }) => nextCursor,
    enabled: userId !== null,
    select({ pages, pageParams }) {
      const seen = new Set<string>()
      const isNew = (id: string) => !seen.has(id) && seen.add(id)
      return { pageParams, pages: pages.map(({ items }) => items.filter(({ id }) => isNew(id))) }
    },
  })
