import { currentSession, signOut } from '#/backend/session'
import { logger } from '#/core/logger'
import { setBottomNavigationIndex } from '#/navigation'

/** Signs the person out on this phone, with or without a network. */
export async function logout(): Promise<void> {
  const provider = currentSession()?.user.app_metadata.provider
  setBottomNavigationIndex(0)
  await signOut()
  if (provider !== 'google' && provider !== 'kakao') return
  const { signOutAt } = await import('#/platform/sign-in')
  await signOutAt(provider).catch((error: unknown) => logger.warning(`Still signed in at ${provider}`, error))
}
