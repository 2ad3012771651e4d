import { invokeFunction } from '#/backend'
import { currentUserId } from '#/backend/session'
import { ContractError } from '#/core/money'
import { AdmobClaimModel, PangleClaimModel } from '#/models/ad-reward'

import { pendingAdRewards } from '../checking/pending-ad-rewards'

export interface OwnedClaim {
  readonly owner: string
  readonly claim: AdmobClaimModel
}

/**
 * The server's signed word that an advert is worth something. It is written down before the advert is shown, and of no
 * use to anybody else who may have signed in meanwhile.
 */
async function createClaim(model: typeof AdmobClaimModel, placementId: string, channel?: string): Promise<OwnedClaim> {
  const owner = currentUserId()
  if (owner === null) throw new Error('Nobody is signed in')
  const request = { platform: 'android', placement_id: placementId, client_request_id: crypto.randomUUID() }
  const claim = model.fromJson(
    await invokeFunction('ad-reward-claim', { body: { ...(channel && { channel }), ...request } }),
  )
  if (!claim.signedToken) throw new ContractError('The claim is missing a signed token')
  await pendingAdRewards.add(owner, claim.reference)
  if (currentUserId() !== owner) throw new Error('Somebody else is here now')
  return { owner, claim }
}

export const createAdmobClaim = (placementId: string) => createClaim(AdmobClaimModel, placementId, 'ADMOB')
export const createPangleClaim = (placementId: string) => createClaim(PangleClaimModel, placementId)
