import { invokeFunction } from '#/backend'
import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { ContractError } from '#/core/money'
import { nullable, record, text } from '#/core/record'
import { mapAntiAbuseError } from '#/features/account/anti-abuse'
import { deviceHeader } from '#/features/account/device/fingerprint'
import type { AdRewardReference } from '#/models/ad-reward'

import { pendingAdRewards } from '../checking/pending-ad-rewards'
import { impressionId, rewriteVideoUrlIfNeeded } from './video-url'

const Issue = record('ShortformIssue', {
  impressionId: text,
  ad: record('ShortformUrls', { videoUrl: nullable(text), ctaUrl: nullable(text) }),
  tokens: record('ShortformTokens', { viewToken: text, moreToken: nullable(text) }),
})

/** One of our own video ads. The server has issued it to this user for one view. */
export interface ShortformAd {
  readonly owner: string
  readonly reference: AdRewardReference
  readonly videoUrl: string
  /** The advertiser's link (call to action). */
  readonly ctaUrl: string | null
  /** Reports the view to the server. */
  readonly viewToken: string
  /** Reports the click on `ctaUrl`. */
  readonly moreToken: string | null
}

/** Requests an ad. Stores its pending reward before the ad is shown. */
export async function issueShortformAd(): Promise<ShortformAd> {
  const owner = currentUserId()
  if (owner === null) throw new Error('No user is signed in')
  const response = await invokeFunction('ad-shortform-issue', { headers: await deviceHeader() }).catch(
    (error: unknown) => {
      throw mapAntiAbuseError(error) ?? error
    },
  )
  const { impressionId: id, ad, tokens } = Issue.fromJson(response)
  const videoUrl = rewriteVideoUrlIfNeeded(ad.videoUrl)
  if (!impressionId.test(id) || !videoUrl || !tokens.viewToken) throw new ContractError('Ad issue is not playable')
  const reference = { type: 'INTERNAL_IMPRESSION', id } as const
  await pendingAdRewards.add(owner, reference)
  return { owner, reference, videoUrl, ctaUrl: ad.ctaUrl, ...tokens }
}

/** Reports a click on the advertiser's link. Resolves to whether the server has received it. Never rejects. */
export async function reportMoreClick({ owner, moreToken }: ShortformAd): Promise<boolean> {
  if (!moreToken || currentUserId() !== owner) return false
  try {
    await invokeFunction('callback-ad-shortform-more', { body: { token: moreToken } })
    return true
  } catch (error) {
    logger.warning('callback-ad-shortform-more failed', error)
    return false
  }
}
