import { BackendError, isAccountDeleted, isNetworkError } from '#/backend'
import { currentUserId } from '#/backend/session'
import { currentLocale, texts } from '#/l10n'

/** The backend explains itself in Korean; its English is for developers. */
const isForReader = (message: string) => currentLocale() === 'ko' && /[가-힣]/.test(message)

/** The session is over; while somebody is still signed in, it only could not be renewed for want of a network. */
const isWithoutSession = (error: Error) =>
  error instanceof BackendError && (error.kind === 'AuthSessionMissingException' || error.status === 401)

/** Why something failed, as people are told. */
export function errorMessageOf(error: Error): string {
  const t = texts()
  if (isAccountDeleted(error)) return t.withdrawnMember
  if (isWithoutSession(error) && currentUserId() === null) return t.logInAgain
  if (isWithoutSession(error) || isNetworkError(error)) return t.checkInternet
  return isForReader(error.message) ? error.message : t.errorOccurred
}
