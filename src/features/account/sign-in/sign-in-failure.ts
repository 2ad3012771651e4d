import { isNetworkError } from '#/backend'
import { logger } from '#/core/logger'
import { texts } from '#/l10n'
import { errorReporter } from '#/platform/error-reporter'
import { QuorviAuthException } from '#/platform/sign-in'
import { showSimpleDialog } from '#/ui/dialogs'

import { mapAntiAbuseError, showRateLimitedDialog } from '../anti-abuse'

/** Returns undefined for an unexpected error. */
function expectedErrorMessage(error: Error): string | undefined {
  const t = texts()
  if (isNetworkError(error)) return t.checkNetwork
  if (!(error instanceof QuorviAuthException)) return undefined
  if (error.code === 'network_error') return t.checkNetwork
  if (error.code === 'invalid_token') return t.signInInvalid
  if (error.code === 'unsupported_provider') return t.signInUnsupported(error.provider)
  return t.unknownError
}

/** Shows why the sign-in or sign-up failed, and `fallback` for an unexpected error. Ignores a cancellation. */
export async function showSignInFailure(error: Error, fallback = texts().loginFailed): Promise<void> {
  if (error instanceof QuorviAuthException && error.code === 'canceled') return
  const limit = mapAntiAbuseError(error)
  if (limit) return showRateLimitedDialog(limit.channel)
  const t = texts()
  const message = expectedErrorMessage(error)
  if (!message) {
    logger.error('Sign-in or sign-up failed', error)
    void errorReporter.captureException(error)
  }
  const content = message ?? fallback
  // The fallback may be the same sentence as the title.
  await showSimpleDialog({ type: 'error', content, ...(content !== t.errorOccurred && { title: t.errorOccurred }) })
}
