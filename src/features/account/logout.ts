/*
 * Resets the bottom navigation, ends the session and then signs out of the provider named in its
 * access token. A failure in that last step is only logged.
 */
import { currentSession, signOut } from '#/backend/session'
import { logger } from '#/core/logger'
import { setBottomNavigationIndex } from '#/navigation'

/** Signs out on this device, also offline, and of the provider's SDK. */
export async function logout(): Promise<void> {
  // Read first, because `signOut` ends it.
  const session = currentSession()
  setBottomNavigationIndex(0)
  await signOut()
  if (!session) return
  const [{ providerFromAccessToken }, { signOutAt }] = await Promise.all([
    import('./session-provider'),
    import('#/platform/sign-in'),
  ])
  const provider = providerFromAccessToken(session.access_token)
  await signOutAt(provider).catch((error: unknown) => logger.warning(`Signing out of ${provider} failed`, error))
}
