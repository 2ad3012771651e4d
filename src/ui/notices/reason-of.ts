import { isConnectionLost } from '#/backend'
import { currentLocale, texts } from '#/l10n'

/** The backend explains itself in Korean; its English is for developers. */
const isForReader = (message: string) => currentLocale() === 'ko' && /[가-힣]/.test(message)

/** Why something failed, as people are told. */
export function reasonOf(error: Error): string {
  if (isConnectionLost(error)) return texts().checkInternet
  return isForReader(error.message) ? error.message : texts().errorOccurred
}
