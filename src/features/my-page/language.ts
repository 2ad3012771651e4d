import { query } from '#/backend'
import { serverTimestamp } from '#/backend/server-clock'
import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { normalizeLanguageKey } from '#/l10n'
import { restartApp } from '#/navigation'
import { errorReporter } from '#/platform/error-reporter'
import { changeLanguage } from '#/ui/change-language'

/** The backend sends notifications in this language. Never rejects, so a failure does not block the change. */
async function updateProfileLanguage(code: string): Promise<void> {
  const userId = currentUserId()
  if (!userId) return
  const language = normalizeLanguageKey(code)
  try {
    await query((db) => db.from('user_profiles').update({ language, updated_at: serverTimestamp() }).eq('id', userId))
  } catch (error) {
    logger.error('Updating the language of the profile failed', error)
    void errorReporter.captureException(error)
  }
}

/** Changes the language of the app and of notifications, then remounts the app. */
export async function changeUserLanguage(code: string): Promise<void> {
  if (!(await changeLanguage(code))) return
  void updateProfileLanguage(code)
  restartApp()
}
