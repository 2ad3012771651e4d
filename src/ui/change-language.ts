import { logger } from '#/core/logger'
import { setLanguage as showLanguage, texts } from '#/l10n'
import { appSettingProvider, setLanguage } from '#/settings'

import { SnackbarUtil } from './feedback/SnackbarUtil'

/**
 * Speaks another language from now on. Answers false, and says so, when its texts cannot be fetched: then everything
 * stays as it was.
 */
export async function changeLanguage(code: string): Promise<boolean> {
  if (code === appSettingProvider.getState().language) return false
  try {
    if (!(await showLanguage(code))) return false
  } catch (error) {
    logger.error('The language could not be changed', error)
    SnackbarUtil.showErrorSnackbar(texts().changeLanguageFailed)
    return false
  }
  setLanguage(code)
  return true
}
