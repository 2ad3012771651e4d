import { texts } from '#/l10n'
import { writeText } from '#/platform/clipboard'

import { showSimpleDialog } from './dialogs'

/** Puts a text on the clipboard and says so. */
export async function copyTextWithNotice(text: string): Promise<void> {
  await writeText(text)
  await showSimpleDialog({ content: texts().copied })
}
