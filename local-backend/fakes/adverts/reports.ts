import { signer } from '../../server/signer'

/** What a company for adverts or missions tells our server: the claim of an advert, or whom a mission has paid what. */
export type Report =
  | { readonly claim: string; readonly isValid: boolean }
  | { readonly network: string; readonly transaction: string; readonly userId: string; readonly amount: number }

export const reports = signer<Report>()
