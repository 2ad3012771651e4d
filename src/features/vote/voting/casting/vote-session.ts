import { BackendError, EdgeAuthRecoveryException, runWithEdgeAuthRetry } from '#/backend'
import { currentUserId, refreshSession } from '#/backend/session'
import type { VotePortal } from '#/models/enumerations'
import { errorReporter } from '#/platform/error-reporter'

type Phase = 'refresh_started' | 'refresh_succeeded' | 'refresh_failed' | 'retry_failed'

/** Sends a vote again with a new session when the old one has expired, and reports how that went. */
export function withSession<Answer>(portal: VotePortal, call: () => Promise<Answer>): Promise<Answer> {
  const report = (phase: Phase, status = 401) =>
    void errorReporter.captureMessage('vote_auth_recovery', 'info', {
      tags: { portal, phase, status: String(status) },
    })
  const refresh = async () => {
    report('refresh_started')
    try {
      const isFresh = await refreshSession()
      report(isFresh ? 'refresh_succeeded' : 'refresh_failed')
      return isFresh
    } catch (error) {
      report('refresh_failed')
      throw error
    }
  }
  return runWithEdgeAuthRetry(call, refresh, (error) =>
    report('retry_failed', error instanceof BackendError ? error.status : 0),
  )
}

/** A vote is paid by whoever confirmed it: nothing is sent in the name of the next person on this phone. */
export function stopUnlessPresent(userId: string): void {
  if (currentUserId() !== userId) throw new EdgeAuthRecoveryException('refreshFailed')
}
