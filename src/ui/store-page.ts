import { texts } from '#/l10n'
import { openUrlExternally } from '#/platform/links'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'

/** Opens the application's page in the store, and says so when that cannot be done. */
export async function openStorePage(url: string): Promise<void> {
  const opened = await openUrlExternally(url).catch(() => false)
  if (!opened) SnackbarUtil.showErrorSnackbar(texts().cannotOpenAppStore)
}
