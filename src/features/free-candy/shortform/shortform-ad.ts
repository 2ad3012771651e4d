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

const Issue = record('ShortFilmIssue', {
  impressionId: text,
  ad: record('ShortFilmAddresses', { videoUrl: nullable(text), ctaUrl: nullable(text) }),
  tokens: record('ShortFilmTokens', { viewToken: text, moreToken: nullable(text) }),
})

/** One of our own short films, chosen for one person and to be watched once. */
export interface ShortformAd {
  readonly owner: string
  readonly reference: AdRewardReference
  readonly videoUrl: string
  /** Where the advertiser wants people to go. */
  readonly ctaUrl: string | null
  readonly viewToken: string
  readonly moreToken: string | null
}

/** Asks for a film. Its reward is written down before anything is shown. */
export async function issueShortformAd(): Promise<ShortformAd> {
  const owner = currentUserId()
  if (owner === null) throw new Error('Nobody is signed in')
  const answer = await invokeFunction('ad-shortform-issue', { headers: await deviceHeader() }).catch(
    (error: unknown) => {
      throw mapAntiAbuseError(error) ?? error
    },
  )
  const { impressionId: id, ad, tokens } = Issue.fromJson(answer)
  const videoUrl = rewriteVideoUrlIfNeeded(ad.videoUrl)
  if (!impressionId.test(id) || !videoUrl || !tokens.viewToken) throw new ContractError('Ad issue is not playable')
  const reference = { type: 'INTERNAL_IMPRESSION', id } as const
  await pendingAdRewards.add(owner, reference)
  return { owner, reference, videoUrl, ctaUrl: ad.ctaUrl, ...tokens }
}

/** Tells the server that the person has followed the film's link. Answers whether it knows. */
export async function reportMoreClick({ owner, moreToken }: ShortformAd): Promise<boolean> {
  if (!moreToken || currentUserId() !== owner) return false
  try {
    await invokeFunction('callback-ad-shortform-more', { body: { token: moreToken } })
    return true
  } catch (error) {
    logger.warning('Internal shortform more-click report failed', error)
    return false
  }
}
