import { query } from '#/backend'
import { infiniteList, withoutDuplicates } from '#/backend/pagination'
import { currentUserId } from '#/backend/session'
import { withTimeout } from '#/core/timeout'
import { CurrencyHistoryPageModel, type CurrencyHistoryItemModel } from '#/models/currency-history'
import type { WalletCurrency } from '#/models/wallet-summary'

/** In milliseconds. */
const TIMEOUT = 6_000

async function fetchPage(currency: WalletCurrency, cursor: string | null) {
  const parameters = { p_currency: currency, p_cursor: cursor, p_limit: 20 }
  const request = (signal: AbortSignal) => query((db) => db.rpc('get_currency_history', parameters).abortSignal(signal))
  const response = await withTimeout(TIMEOUT, request, 'get_currency_history timed out')
  const { items, nextCursor } = CurrencyHistoryPageModel.fromJson(response)
  return { rows: items, next: nextCursor }
}

/** All changes to the balance of one currency. New entries can push an old one to the next page: it is shown once. */
export const currencyHistoryProvider = (currency: WalletCurrency, userId = currentUserId()) => ({
  ...infiniteList(['currencyHistoryProvider', currency, userId], (cursor: string | null) =>
    fetchPage(currency, cursor),
  ),
  enabled: userId !== null,
  select: withoutDuplicates(({ id }: CurrencyHistoryItemModel) => id),
})
