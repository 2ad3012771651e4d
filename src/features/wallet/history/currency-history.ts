import { query } from '#/backend'
import { listInPages, withoutRepeats } from '#/backend/pages'
import { currentUserId } from '#/backend/session'
import { withTimeLimit } from '#/core/time-limit'
import { CurrencyHistoryPageModel, type CurrencyHistoryItemModel } from '#/models/currency-history'
import type { WalletCurrency } from '#/models/wallet-summary'

const timeLimit = 6_000

async function fetchPage(currency: WalletCurrency, cursor: string | null) {
  const wishes = { p_currency: currency, p_cursor: cursor, p_limit: 20 }
  const ask = (signal: AbortSignal) => query((db) => db.rpc('get_currency_history', wishes).abortSignal(signal))
  const answer = await withTimeLimit(timeLimit, ask, 'The candy history did not answer')
  const { items, nextCursor } = CurrencyHistoryPageModel.fromJson(answer)
  return { rows: items, next: nextCursor }
}

/** Every movement of one candy; an entry that comes twice because new ones push it on shows once. */
export const currencyHistoryProvider = (currency: WalletCurrency, userId = currentUserId()) => ({
  ...listInPages(['currencyHistoryProvider', currency, userId], (cursor: string | null) => fetchPage(currency, cursor)),
  enabled: userId !== null,
  select: withoutRepeats(({ id }: CurrencyHistoryItemModel) => id),
})
