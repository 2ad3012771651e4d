/*
 * Shows a cancellable loading message and reports it as over once the shared state names no
 * network.
 */
import { useTexts } from '#/l10n'
import { ProgressDialog } from '#/ui/dialogs/ProgressDialog'

import { adLoadingStateProvider } from './guarded-show'

export function AdLoadingDialog() {
  const t = useTexts()
  const isOver = adLoadingStateProvider(({ network }) => network === null)
  return <ProgressDialog message={t.loadingAd} isOver={isOver} canCancel />
}
