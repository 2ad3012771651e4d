/*
 * Parses a page of balance changes and the items in it. Both levels run `ensureExactContractKeys`
 * first, so a key that the model does not list is an error, not ignored. A new server field
 * therefore has to be added here before responses may contain it.
 */
import { ensureExactContractKeys, walletAmount } from '#/core/money'
import { dateTime, list, nullable, record, text, type RecordOf } from '#/core/record'
import { WalletCurrency } from '#/models/wallet-summary'

/** A change of a balance and its cause. */
export const CurrencyHistoryItemModel = record(
  'CurrencyHistoryItemModel',
  {
    id: text,
    currency: WalletCurrency,
    eventType: text,
    origin: text,
    delta: walletAmount,
    balanceEffect: walletAmount,
    expiresAt: nullable(dateTime),
    purchaseId: nullable(text),
    refundId: nullable(text),
    grantId: nullable(text),
    operationId: text,
    createdAt: dateTime,
  },
  { prepare: ensureExactContractKeys },
)
export type CurrencyHistoryItemModel = RecordOf<typeof CurrencyHistoryItemModel>

/**
 * `totalCount` is parsed like an amount of money, from decimal text.
 */
export const CurrencyHistoryPageModel = record(
  'CurrencyHistoryPageModel',
  {
    items: list(CurrencyHistoryItemModel),
    totalCount: walletAmount,
    nextCursor: nullable(text),
    snapshotAt: dateTime,
  },
  { prepare: ensureExactContractKeys },
)
export type CurrencyHistoryPageModel = RecordOf<typeof CurrencyHistoryPageModel>
