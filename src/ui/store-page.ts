import { texts } from '#/l10n'
import { openUrlExternally } from '#/platform/links'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'

/** Opens the app's page in the app store, or shows an error. */
export async function openStorePage(url: string): Promise<void> {
  const opened = await openUrlExternally(url).catch(() => false)
  if (!opened) SnackbarUtil.showErrorSnackbar(texts().cannotOpenAppStore)
}
