import { query } from '#/backend'
import { serverTimestamp } from '#/backend/server-clock'
import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { normalizeLanguageKey } from '#/l10n'
import { restartApp } from '#/navigation'
import { errorReporter } from '#/platform/error-reporter'
import { changeLanguage } from '#/ui/change-language'

/** The backend writes to the person in this language. That it does not hear of it keeps nobody from changing it. */
async function updateProfileLanguage(code: string): Promise<void> {
  const userId = currentUserId()
  if (!userId) return
  const language = normalizeLanguageKey(code)
  try {
    await query((db) => db.from('user_profiles').update({ language, updated_at: serverTimestamp() }).eq('id', userId))
  } catch (error) {
    logger.error('The profile keeps its old language', error)
    void errorReporter.captureException(error)
  }
}

/** Another language for the interface, which is built anew, and for what the backend writes to the person. */
export async function changeUserLanguage(code: string): Promise<void> {
  if (!(await changeLanguage(code))) return
  void updateProfileLanguage(code)
  restartApp()
}
