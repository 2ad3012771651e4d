import { BackendError, invokeFunction, isOutcomeUnknown, queryClient } from '#/backend'
import { fetchFresh } from '#/backend/query-cache'
import { isJsonObject } from '#/core/json'
import { logger } from '#/core/logger'
import { mapAntiAbuseError, showRateLimitedDialog } from '#/features/account/anti-abuse'
import { deviceHeader } from '#/features/account/device/fingerprint'

import { currentApplicationsProvider, ownRequestsProvider } from './vote-requests'

export type RequestOutcome = 'requested' | 'alreadyRequested' | 'limited' | 'failed'

const createRequest = async (voteId: number, artistId: number): Promise<unknown> =>
  invokeFunction('artist-request-add', {
    body: { vote_id: voteId, artist_id: artistId },
    headers: await deviceHeader(),
  })

const isRequested = async (voteId: number, artistId: number): Promise<boolean> =>
  (await fetchFresh(ownRequestsProvider(voteId))).has(artistId)

/** Some refusals come as an answer and some as a failure, in the same words. */
const errorCodeOf = (body: unknown) => (isJsonObject(body) && isJsonObject(body.error) ? body.error.code : undefined)

async function outcomeOf(voteId: number, artistId: number): Promise<RequestOutcome> {
  let answer: unknown
  try {
    answer = await createRequest(voteId, artistId)
    if (isJsonObject(answer) && answer.success === true) return 'requested'
  } catch (error) {
    const limit = mapAntiAbuseError(error)
    if (limit) {
      await showRateLimitedDialog(limit.channel)
      return 'limited'
    }
    logger.error('An artist could not be asked for', error)
    if (isOutcomeUnknown(error) && (await isRequested(voteId, artistId).catch(() => false))) return 'requested'
    answer = error instanceof BackendError ? error.body : undefined
  }
  return errorCodeOf(answer) === 'ALREADY_REQUESTED' ? 'alreadyRequested' : 'failed'
}

/** Asks that an artist may take part in a vote. It never fails: it answers what became of it. */
export async function requestArtist(voteId: number, artistId: number): Promise<RequestOutcome> {
  const outcome = await outcomeOf(voteId, artistId)
  await Promise.all(
    [ownRequestsProvider(voteId), currentApplicationsProvider(voteId)].map(({ queryKey }) =>
      queryClient.invalidateQueries({ queryKey }),
    ),
  )
  return outcome
}
