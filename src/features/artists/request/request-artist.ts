/*
 * Sends a request for an artist and turns the reply, the error or the lack of an answer into one
 * of four outcomes. `requestArtist` waits for `outcomeOf` and then invalidates the queries about
 * requests, whatever the outcome was.
 */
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

/** Some rejections come with status 200 and some as an error, with the same body. */
const errorCodeOf = (body: unknown) => (isJsonObject(body) && isJsonObject(body.error) ? body.error.code : undefined)

async function outcomeOf(voteId: number, artistId: number): Promise<RequestOutcome> {
  let response: unknown
  try {
    response = await createRequest(voteId, artistId)
    if (isJsonObject(response) && response.success === true) return 'requested'
  } catch (error) {
    const limit = mapAntiAbuseError(error)
    if (limit) {
      await showRateLimitedDialog(limit.channel)
      return 'limited'
    }
    logger.error('artist-request-add failed', error)
    // The server may have stored the request although no answer arrived, so the user's own
    // requests are read afresh. If that fails as well, the `catch` turns it into false, and the
    // outcome is 'failed'.
    if (isOutcomeUnknown(error) && (await isRequested(voteId, artistId).catch(() => false))) return 'requested'
    // The body of an error passes through the same check as a normal reply. Errors of other types
    // have no body to check and end as 'failed'.
    response = error instanceof BackendError ? error.body : undefined
  }
  return errorCodeOf(response) === 'ALREADY_REQUESTED' ? 'alreadyRequested' : 'failed'
}

/** Requests an artist as a candidate of a vote. Never rejects: resolves to the outcome. */
export async function requestArtist(voteId: number, artistId: number): Promise<RequestOutcome> {
  const outcome = await outcomeOf(voteId, artistId)
  // Resolves when the active queries have been refetched, so by the time the caller gets the
  // outcome they have been updated.
  await Promise.all(
    [ownRequestsProvider(voteId), currentApplicationsProvider(voteId)].map(({ queryKey }) =>
      queryClient.invalidateQueries({ queryKey }),
    ),
  )
  return outcome
}
