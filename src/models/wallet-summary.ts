import { ensureExactContractKeys, walletAmount } from '#/core/money'
import { dateTime, enumeration, nullable, record, text, type RecordOf } from '#/core/record'

/**
 * The currencies, each with its balance in `WalletSummaryModel`. That never gets a new one, so `balanceOf` first needs a
 * second source for it. Then the type checker names every place that needs an entry.
 */
const balances = { STAR_CANDY: 'star', BONUS_STAR_CANDY: 'bonus', COTTON_CANDY: 'cotton' } as const

export const WalletCurrency = enumeration(
  Object.keys(balances) as readonly (keyof typeof balances)[],
  'Unknown wallet currency: ',
)
export type WalletCurrency = RecordOf<typeof WalletCurrency>

/**
 * The user's balances at one moment, part of every response that changes them. Never add a field here and to
 * `server.wallet_snapshot`: installed apps reject a snapshot with another key, and no longer complete purchases. New
 * fields come from a new procedure, or after a forced update.
 */
export const WalletSummaryModel = record(
  'WalletSummaryModel',
  {
    contractVersion: text,
    star: walletAmount,
    bonus: walletAmount,
    cotton: walletAmount,
    cottonExpiringAmount: walletAmount,
    cottonNextExpiresAt: nullable(dateTime),
    snapshotAt: dateTime,
  },
  { prepare: ensureExactContractKeys },
)
export type WalletSummaryModel = RecordOf<typeof WalletSummaryModel>

export const balanceOf = (wallet: WalletSummaryModel, currency: WalletCurrency): bigint => wallet[balances[currency]]

/** The candy that the user can spend on votes. The server decides which currency is spent first. */
export const totalCandy = (wallet: WalletSummaryModel): bigint =>
  WalletCurrency.values.reduce((sum, currency) => sum + balanceOf(wallet, currency), 0n)
