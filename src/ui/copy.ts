import { logger } from '#/core/logger'
import { texts } from '#/l10n'
import { writeText } from '#/platform/clipboard'

import { showSimpleDialog } from './dialogs'

/** Puts a text on the clipboard and says so, or that the browser did not allow it. */
export async function copyTextWithNotice(text: string): Promise<void> {
  try {
    await writeText(text)
  } catch (error) {
    logger.warning('Nothing was copied', error)
    await showSimpleDialog({ type: 'error', content: texts().copyFailed })
    return
  }
  await showSimpleDialog({ content: texts().copied })
}
