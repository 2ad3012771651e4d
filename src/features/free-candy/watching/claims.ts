import { invokeFunction } from '#/backend'
import { currentUserId } from '#/backend/session'
import { ContractError } from '#/core/money'
import { AdmobClaimModel, PangleClaimModel } from '#/models/ad-reward'

import { pendingAdRewards } from '../checking/pending-ad-rewards'
import type { AdNetwork } from '../station/networks'

export interface OwnedClaim {
  readonly owner: string
  readonly claim: AdmobClaimModel
}

interface ClaimType {
  readonly model: typeof AdmobClaimModel
  /** The network's name in the request. The server takes a request without one for Pangle's. */
  readonly channel?: string
}

/** Our own videos need no claim. */
const claimTypes: Readonly<Record<Exclude<AdNetwork, 'internal-shortform'>, ClaimType>> = {
  admob: { model: AdmobClaimModel, channel: 'ADMOB' },
  pangle: { model: PangleClaimModel },
}

/**
 * Requests a signed claim to the reward of an ad, and stores the pending reward. Rejects if another user has
 * signed in since then: only the owner of a claim can get its reward.
 */
export async function createClaim(network: keyof typeof claimTypes, placementId: string): Promise<OwnedClaim> {
  const { model, channel } = claimTypes[network]
  const owner = currentUserId()
  if (owner === null) throw new Error('No user is signed in')
  const request = { platform: 'android', placement_id: placementId, client_request_id: crypto.randomUUID() }
  const claim = model.fromJson(
    await invokeFunction('ad-reward-claim', { body: { ...(channel && { channel }), ...request } }),
  )
  if (!claim.signedToken) throw new ContractError('The claim is missing a signed token')
  await pendingAdRewards.add(owner, claim.reference)
  if (currentUserId() !== owner) throw new Error('Another user has signed in')
  return { owner, claim }
}
