import { isNetworkError } from '#/backend'
import { logger } from '#/core/logger'
import { texts } from '#/l10n'
import { errorReporter } from '#/platform/error-reporter'
import { QuorviAuthException } from '#/platform/sign-in'
import { showSimpleDialog } from '#/ui/dialogs'

import { mapAntiAbuseError, showRateLimitedDialog } from '../anti-abuse'

/** In words for the person; `undefined` when nobody foresaw it. */
function foreseen(error: Error): string | undefined {
  const t = texts()
  if (isNetworkError(error)) return t.checkNetwork
  if (!(error instanceof QuorviAuthException)) return undefined
  if (error.code === 'network_error') return t.checkNetwork
  if (error.code === 'invalid_token') return t.signInInvalid
  if (error.code === 'unsupported_provider') return t.signInUnsupported(error.provider)
  return t.unknownError
}

/** Says why nobody was signed in or up; `otherwise` when nobody foresaw it. Whoever changed their mind knows it already. */
export async function showSignInFailure(error: Error, otherwise = texts().loginFailed): Promise<void> {
  if (error instanceof QuorviAuthException && error.code === 'canceled') return
  const limit = mapAntiAbuseError(error)
  if (limit) return showRateLimitedDialog(limit.channel)
  const t = texts()
  const reason = foreseen(error)
  if (!reason) {
    logger.error('Nobody was signed in or up', error)
    void errorReporter.captureException(error)
  }
  await showSimpleDialog({ type: 'error', title: t.errorOccurred, content: reason ?? otherwise })
}
