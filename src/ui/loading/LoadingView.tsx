import { useTexts } from '#/l10n'

import { LargePulseLoadingIndicator } from './PulseLoadingIndicator'

/** For content of unknown shape. For all other content, show a skeleton. */
export function LoadingView() {
  const t = useTexts()
  return (
    <div role="status" aria-label={t.loading} className="grid size-full place-items-center">
      <LargePulseLoadingIndicator />
    </div>
  )
}
