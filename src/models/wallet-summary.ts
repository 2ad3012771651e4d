import { ensureExactContractKeys, walletAmount } from '#/core/money'
import { dateTime, enumeration, nullable, record, text, type RecordOf } from '#/core/record'

export const WalletCurrency = enumeration(
  ['STAR_CANDY', 'BONUS_STAR_CANDY', 'COTTON_CANDY'],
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

/** The candy that the user can spend on votes. The server decides which currency is spent first. */
export const totalCandy = ({ star, bonus, cotton }: WalletSummaryModel): bigint => star + bonus + cotton

export const balanceOf = (wallet: WalletSummaryModel, currency: WalletCurrency): bigint =>
  ({ STAR_CANDY: wallet.star, BONUS_STAR_CANDY: wallet.bonus, COTTON_CANDY: wallet.cotton })[currency]
