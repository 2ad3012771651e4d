import { logger } from '#/core/logger'
import { texts } from '#/l10n'
import { errorReporter } from '#/platform/error-reporter'
import { QuorviAuthException } from '#/platform/sign-in'
import { showSimpleDialog } from '#/ui/dialogs'

import { AntiAbuseException, mapAntiAbuseError, showRateLimitedDialog } from '../anti-abuse'

/** Says why nobody was signed in. Whoever changed their mind knows it already. */
export async function showSignInFailure(error: Error): Promise<void> {
  const t = texts()
  const limit = mapAntiAbuseError(error)
  if (limit instanceof AntiAbuseException) return showRateLimitedDialog(limit.channel)
  if (error instanceof QuorviAuthException) {
    if (error.code === 'canceled') return
    await showSimpleDialog({ type: 'error', title: t.errorOccurred, content: error.message })
    return
  }
  logger.error('Signing in failed', error)
  void errorReporter.captureException(error)
  await showSimpleDialog({ type: 'error', title: t.errorOccurred, content: t.loginFailed })
}
