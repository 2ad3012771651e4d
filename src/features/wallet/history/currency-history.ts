import { query } from '#/backend'
import { infiniteList, withoutDuplicates } from '#/backend/pagination'
import { currentUserId } from '#/backend/session'
import { withTimeout } from '#/core/timeout'
import { CurrencyHistoryPageModel, type CurrencyHistoryItemModel } from '#/models/currency-history'
import type { WalletCurrency } from '#/models/wallet-summary'

const timeLimit = 6_000

async function fetchPage(currency: WalletCurrency, cursor: string | null) {
  const parameters = { p_currency: currency, p_cursor: cursor, p_limit: 20 }
  const ask = (signal: AbortSignal) => query((db) => db.rpc('get_currency_history', parameters).abortSignal(signal))
  const answer = await withTimeout(timeLimit, ask, 'The candy history did not answer')
  const { items, nextCursor } = CurrencyHistoryPageModel.fromJson(answer)
  return { rows: items, next: nextCursor }
}

/** Every movement of one candy; an entry that comes twice because new ones push it on shows once. */
export const currencyHistoryProvider = (currency: WalletCurrency, userId = currentUserId()) => ({
  ...infiniteList(['currencyHistoryProvider', currency, userId], (cursor: string | null) =>
    fetchPage(currency, cursor),
  ),
  enabled: userId !== null,
  select: withoutDuplicates(({ id }: CurrencyHistoryItemModel) => id),
})
