import { query } from '#/backend'
import { currentUserId } from '#/backend/session'
import { formatDateTime, now, toUtc } from '#/core/date-time'
import { logger } from '#/core/logger'
import { loadLanguage, normalizeLanguageKey, texts } from '#/l10n'
import { restartApp } from '#/navigation'
import { errorReporter } from '#/platform/error-reporter'
import { appSettingProvider, setLanguage } from '#/settings'
import { SnackbarUtil } from '#/ui/notices/SnackbarUtil'

/** The backend writes to the person in this language. That it does not hear of it keeps nobody from changing it. */
async function updateProfileLanguage(code: string): Promise<void> {
  const userId = currentUserId()
  if (!userId) return
  const language = normalizeLanguageKey(code)
  try {
    await query((db) =>
      db
        .from('user_profiles')
        .update({ language, updated_at: formatDateTime(toUtc(now())) })
        .eq('id', userId),
    )
  } catch (error) {
    logger.error('The profile keeps its old language', error)
    void errorReporter.captureException(error)
  }
}

/** Builds the whole interface anew in another language. */
export async function changeLanguage(code: string): Promise<void> {
  if (code === appSettingProvider.getState().language) return
  try {
    await loadLanguage(code)
    void updateProfileLanguage(code)
    setLanguage(code)
    restartApp()
  } catch (error) {
    logger.error('The language could not be changed', error)
    SnackbarUtil.showErrorSnackbar(texts().changeLanguageFailed)
  }
}
