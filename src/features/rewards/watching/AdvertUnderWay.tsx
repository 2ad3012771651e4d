/*
 * Shows a waiting dialog that is over once the loading state holds no network.
 */
import { useTexts } from '#/l10n'
import { WaitingDialog } from '#/ui/dialogs/WaitingDialog'

import { adLoadingStateProvider } from './guarded-show'

export function AdvertUnderWay() {
  const t = useTexts()
  const isOver = adLoadingStateProvider(({ network }) => network === null)
  return <WaitingDialog message={t.loadingAd} isOver={isOver} canLeave />
}
