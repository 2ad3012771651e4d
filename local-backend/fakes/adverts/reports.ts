import { signer } from '../../server/signer'

/**
 * A signed callback of an ad network to our server: for a watched ad its claim, for a mission the user and the reward.
 */
export type Report =
  | { readonly claim: string; readonly isValid: boolean }
  | { readonly network: string; readonly transaction: string; readonly userId: string; readonly amount: number }

export const reports = signer<Report>()
