/*
 * Defines what is sent to spend candy on a candidate and what comes back: the new totals, the
 * candy used by currency and the wallet. The result nests the usage and the wallet, and all three
 * of these name `ensureExactContractKeys` as their prepare step, while the request does not.
 */
import { ensureExactContractKeys, walletAmount } from '#/core/money'
import { bool, dateTime, int, record, required, text, type RecordOf } from '#/core/record'
import { WalletSummaryModel } from '#/models/wallet-summary'

/** Votes for a candidate. `requestId` is the idempotency key: the same one is never charged twice. */
export const VoteTransactionRequest = record('VoteTransactionRequest', {
  voteId: int,
  voteItemId: int,
  amount: walletAmount,
  requestId: text,
})
export type VoteTransactionRequest = RecordOf<typeof VoteTransactionRequest>

/** The candy spent, by currency. */
export const VoteUsageModel = record(
  'VoteUsageModel',
  {
    cottonCandy: required(walletAmount, { key: 'cotton_candy_usage' }),
    bonusStarCandy: required(walletAmount, { key: 'star_candy_bonus_usage' }),
    starCandy: required(walletAmount, { key: 'star_candy_usage' }),
  },
  { prepare: ensureExactContractKeys },
)
export type VoteUsageModel = RecordOf<typeof VoteUsageModel>

/**
 * The four keys written out here are in camelCase, unlike the snake_case ones of `VoteUsageModel`,
 * so the two spellings must not be unified on one side alone.
 */
export const VoteTransactionResultModel = record(
  'VoteTransactionResultModel',
  {
    operationId: text,
    replayed: bool,
    votePickId: required(int, { key: 'votePickId' }),
    updatedVoteTotal: required(int, { key: 'updatedVoteTotal' }),
    addedVoteTotal: required(int, { key: 'addedVoteTotal' }),
    updatedAt: required(dateTime, { key: 'updatedAt' }),
    usage: VoteUsageModel,
    wallet: WalletSummaryModel,
  },
  { prepare: ensureExactContractKeys },
)
export type VoteTransactionResultModel = RecordOf<typeof VoteTransactionResultModel>
