import { isConnectionLost } from '#/backend'
import { texts } from '#/l10n'

/** Why something failed, as people are told. */
export const reasonOf = (error: Error): string => (isConnectionLost(error) ? texts().checkInternet : error.message)
