import { signer } from '../../server/signer'

/** Our word that an advert may be paid for, to be shown again by whoever the second field names. */
interface Claim {
  readonly id: string
  readonly usedBy: 'network' | 'viewer' | 'visitor'
}

export const claims = signer<Claim>()
