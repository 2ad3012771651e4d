import { logger } from '#/core/logger'
import { canGoBackOrClose } from '#/navigation'
import { errorReporter } from '#/platform/error-reporter'
import { onResume } from '#/platform/runtime'
import { updater } from '#/platform/updates'
import { isPatchWaiting, downloadPatch } from '#/settings/patches'
import { showPatchRestartDialog } from '#/ui/dialogs'

/** Every report says which code it comes from. */
async function tagCodePushPatch(): Promise<void> {
  const patch = await (await updater()).current()
  errorReporter.setTag('shorebird.patch_number', String(patch ?? 'none'))
  errorReporter.setTag('shorebird.has_patch', patch === null ? 'no' : 'yes')
}

/**
 * A patch that has come waits for the next start. Only who comes back with nothing open is asked for one: to close the
 * application would lose the pictures of a post, for which they have only been to their gallery.
 */
async function checkForPatch(): Promise<void> {
  if (!(await isPatchWaiting())) await downloadPatch()
  else if (!canGoBackOrClose()) await showPatchRestartDialog()
}

export async function watchPatches(): Promise<void> {
  onResume(() => {
    checkForPatch().catch((error: unknown) => logger.error('The newest patch was not fetched', error))
  })
  await tagCodePushPatch()
  await downloadPatch()
}
