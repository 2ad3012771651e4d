import { logger } from '#/core/logger'
import { setLanguage as showLanguage, texts } from '#/l10n'
import { appSettingProvider, setLanguage } from '#/settings'

import { SnackbarUtil } from './feedback/SnackbarUtil'

/**
 * Shows and stores another interface language. Resolves to false if the language stays the same: it is the current one,
 * a later call has chosen another, or its texts could not be loaded, which a snackbar reports.
 */
export async function changeLanguage(code: string): Promise<boolean> {
  if (code === appSettingProvider.getState().language) return false
  try {
    if (!(await showLanguage(code))) return false
  } catch (error) {
    logger.error('Changing the language failed', error)
    SnackbarUtil.showErrorSnackbar(texts().changeLanguageFailed)
    return false
  }
  setLanguage(code)
  return true
}
