import { logger } from '#/core/logger'
import { texts } from '#/l10n'
import { writeText } from '#/platform/clipboard'

import { showSimpleDialog } from './dialogs'

/** Copies a text to the clipboard and shows a dialog that says whether that worked. */
export async function copyTextWithNotice(text: string): Promise<void> {
  try {
    await writeText(text)
  } catch (error) {
    logger.warning('Copying to the clipboard failed', error)
    await showSimpleDialog({ type: 'error', content: texts().copyFailed })
    return
  }
  await showSimpleDialog({ content: texts().copied })
}
