import { BackendError, isAccountDeleted, isNetworkError } from '#/backend'
import { currentUserId } from '#/backend/session'
import { currentLocale, texts } from '#/l10n'

/** The backend's Korean messages are for users, its English ones for developers. */
const isForUsers = (message: string) => currentLocale() === 'ko' && /[가-힣]/.test(message)

/** The session is missing or expired. If a user is still signed in, only its refresh failed, for lack of a network. */
const isWithoutSession = (error: Error) =>
  error instanceof BackendError && (error.kind === 'AuthSessionMissingException' || error.status === 401)

/** Returns the error message that users read, in their language. */
export function errorMessageOf(error: Error): string {
  const t = texts()
  if (isAccountDeleted(error)) return t.withdrawnMember
  if (isWithoutSession(error) && currentUserId() === null) return t.logInAgain
  if (isWithoutSession(error) || isNetworkError(error)) return t.checkInternet
  return isForUsers(error.message) ? error.message : t.errorOccurred
}
