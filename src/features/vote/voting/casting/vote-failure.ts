/*
 * Turns the error of a failed vote into what the user is shown, and separately reports it.
 * `outcomeOfFailure` picks between a refusal for the partner's daily limit and a plain message,
 * without side effects on the report. `reportVoteFailure` logs the error, then sends a shortened
 * form of it until the module's counter reaches its limit.
 */
import { BackendError } from '#/backend'
import { currentUserId } from '#/backend/session'
import { isJsonObject } from '#/core/json'
import { logger } from '#/core/logger'
import { texts } from '#/l10n'
import { errorReporter } from '#/platform/error-reporter'
import { errorMessageOf } from '#/ui/feedback/error-message'

import { countDown } from '../../countdown/count-down'
import { isForPartner, type Ballot, type VoteOutcome } from '../ballot'
import { dailyBonusVoteLimit } from '../partner-price'
import { VoteNotSent } from './invoke-voting'
import { EarlierVoteUnchecked, UnknownVoteOutcome } from './unknown-vote-outcome'
import { isBusyServer } from './vote-transaction'

/**
 * Blank text becomes undefined, so that the fallback 'none' applies in `detailsOf`.
 */
const textOf = (value: unknown): string | undefined =>
  typeof value === 'string' && value.trim() ? value.trim() : undefined

/** The message for the user. */
function voteErrorMessage(error: unknown): string {
  const t = texts()
  if (error instanceof VoteNotSent) return t.checkNetwork
  // Must come before the next check: the class extends `UnknownVoteOutcome`, and its default wait
  // of 0 would show the general message of doubt instead.
  if (error instanceof EarlierVoteUnchecked) return t.earlierVoteUnchecked
  if (error instanceof UnknownVoteOutcome) {
    const { minutes, seconds } = countDown(error.wait)
    // A time is shown only while the user has to wait. With 0 a repeat is free, so there is
    // nothing to count down.
    return error.wait > 0 ? t.picVoteInDoubt(`${minutes}:${seconds}`) : t.voteInDoubt
  }
  if (!(error instanceof BackendError)) return t.errorOccurred
  const { status, body } = error
  // A body that is no object leaves `reason` undefined, so a 403 or 404 then falls through to the
  // general message at the end.
  const { reason } = isJsonObject(body) ? body : {}
  if (status === 401) return t.logInAgain
  // The vote was never sent: the session has ended, or could not be refreshed offline.
  if (status === 0) return currentUserId() === null ? t.logInAgain : t.checkNetwork
  if (status === 403 && reason === 'ended') return t.voteClosed
  if (status === 403 && reason === 'not_started') return t.voteIsUpcoming
  if (status === 404 && reason === 'no_vote') return t.noSuchVote
  if (status === 404 && reason === 'no_candidate') return t.candidateWithdrawn
  // Searches the whole body as text, so the code is found at any depth and also in a body that is
  // a string.
  if (status === 409 && JSON.stringify(body).includes('WALLET_INSUFFICIENT_BALANCE')) return t.candyShort
  return errorMessageOf(error)
}

/** The amount exceeds the partner's daily limit, which the user may have used up on another device. */
const isOverLimit = (error: unknown): boolean =>
  error instanceof BackendError && error.status === 429 && !isBusyServer(error)

/**
 * A 429 from a busy server is no refusal, even for a partner vote, and gets a message like other
 * errors.
 */
export const outcomeOfFailure = (error: unknown, ballot: Ballot): VoteOutcome =>
  isForPartner(ballot) && isOverLimit(error)
    ? { refusal: texts().maxBonusVotesPerDay(dailyBonusVoteLimit) }
    : { message: voteErrorMessage(error) }

const maxReports = 50
const maxReasonLength = 80
/**
 * Lives as long as the module and is never reset, not even when another user signs in.
 */
let reports = 0

function detailsOf(failure: unknown): { status: string; reason: string } {
  // The wrapper says nothing about why the response was lost, so its cause is reported. Without a
  // cause, as when an earlier vote blocks this one, the reason is 'type:undefined'.
  const error = failure instanceof UnknownVoteOutcome ? failure.cause : failure
  if (!(error instanceof BackendError)) {
    return { status: 'exception', reason: `type:${error instanceof Error ? error.name : typeof error}` }
  }
  const { status, body } = error
  // `error` is read only if `reason` is null or missing; an empty `reason` ends as 'none'.
  const reason = textOf(isJsonObject(body) ? (body.reason ?? body.error) : body)
  return { status: String(status), reason: reason ?? 'none' }
}

/** Reports a vote that failed, or one that has counted with an invalid response. At most 50 for each start of the app. */
export function reportVoteFailure(error: unknown, isCounted: boolean, { vote, voteItem, portal }: Ballot): void {
  logger.error(isCounted ? 'The response to a vote is invalid' : 'A vote failed', error)
  // Counts before comparing: calls 1 to 50 see 0 to 49 and go on, call 51 sees 50 and stops. The
  // log entry above is written regardless.
  if (reports++ >= maxReports) return
  const { status, reason: fullReason } = detailsOf(error)
  const reason = fullReason.slice(0, maxReasonLength)
  const phase = isCounted ? 'post_invoke' : 'invoke'
  void errorReporter.captureMessage('vote_failed', 'warning', {
    fingerprint: ['vote_failed'],
    tags: { vote_fail_status: status, vote_fail_reason: reason, vote_fail_phase: phase, vote_portal: portal },
    contexts: { vote_fail: { status, reason, phase, vote_id: vote.id, vote_item_id: voteItem.id } },
  })
}
