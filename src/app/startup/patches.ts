import { logger } from '#/core/logger'
import { canGoBackOrClose } from '#/navigation'
import { errorReporter } from '#/platform/error-reporter'
import { onResume } from '#/platform/runtime'
import { updater } from '#/platform/updates'
import { isPatchWaiting, downloadPatch } from '#/settings/patches'
import { showPatchRestartDialog } from '#/ui/dialogs'

/** Adds the number of the current patch to every error report. */
async function tagCodePushPatch(): Promise<void> {
  const patch = await (await updater()).current()
  errorReporter.setTag('shorebird.patch_number', String(patch ?? 'none'))
  errorReporter.setTag('shorebird.has_patch', patch === null ? 'no' : 'yes')
}

/**
 * Downloads a new patch, or asks the user to restart the app for a downloaded one. It only asks if no page or overlay is
 * open: the user may just have picked images for a post in the gallery, and a restart would lose them.
 */
async function checkForPatch(): Promise<void> {
  if (!(await isPatchWaiting())) await downloadPatch()
  else if (!canGoBackOrClose()) await showPatchRestartDialog()
}

export async function watchPatches(): Promise<void> {
  onResume(() => {
    checkForPatch().catch((error: unknown) => logger.error('Checking for a patch failed', error))
  })
  await tagCodePushPatch()
  await downloadPatch()
}
