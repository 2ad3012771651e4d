import { create } from 'zustand'

import { useTexts } from '#/l10n'

import { LoadingCover } from './LoadingCover'
import { appIcon } from './PulseLoadingIndicator'

const savingProvider = create(() => ({ isVisible: false }))

/** Covers the screen while an image is created or saved. Calls are not counted: one `hide` ends all `show`. */
export const saveLoading = {
  show: () => savingProvider.setState({ isVisible: true }),
  hide: () => savingProvider.setState({ isVisible: false }),
}

export function AppSaveLoadingOverlay() {
  const t = useTexts()
  const isVisible = savingProvider((state) => state.isVisible)
  return (
    <LoadingCover isVisible={isVisible} message={t.loading}>
      <img
        src={appIcon}
        alt=""
        className="pulse size-40 rounded-12 bg-[#8b6cf6] object-cover shadow-[0_4px_8px_#0003] [--faint:0.7] [--large:1.02] [--small:0.98] [--pace:800ms]"
      />
    </LoadingCover>
  )
}
