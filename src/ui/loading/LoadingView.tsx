import { useTexts } from '#/l10n'

import { LargePulseLoadingIndicator } from './PulseLoadingIndicator'

/** Fills its place while the person has to wait; what has a known outline shimmers instead. */
export function LoadingView() {
  const t = useTexts()
  return (
    <div role="status" aria-label={t.loading} className="grid size-full place-items-center">
      <LargePulseLoadingIndicator />
    </div>
  )
}
