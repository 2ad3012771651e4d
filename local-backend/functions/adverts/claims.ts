import { signer } from '../../server/signer'

/** A signed token for one ad reward. */
interface Claim {
  readonly id: string
  /** Who may send it: the network's server, or the viewer to report that a film was watched or its link opened. */
  readonly usedBy: 'network' | 'viewer' | 'visitor'
}

export const claims = signer<Claim>()
