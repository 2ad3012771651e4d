/*
 * Shows messages over the viewfinder, either any content or the advice for a camera error with a
 * button to try again.
 */
import { useTexts } from '#/l10n'
import type { CameraError } from '#/platform/camera'
import { QuorviActionButton } from '#/ui/controls/ActionButton'

/** A message in the middle of the viewfinder. */
export const CameraNotice = ({ children }: { children: React.ReactNode }) => (
  <div role="status" className="absolute inset-0 flex flex-col items-center justify-center gap-24 p-32 text-center">
    {children}
  </div>
)

export function CameraErrorNotice({ error, onRetry }: { error: CameraError; onRetry: () => void }) {
  const t = useTexts()
  // Has a text for each kind of `CameraError`. A further kind needs its own entry, or the
  // paragraph would be empty.
  const advice = { refused: t.cameraRefused, missing: t.cameraMissing, taken: t.cameraTaken }
  return (
    <CameraNotice>
      <p className="max-w-280 text-16/24">{advice[error]}</p>
      <QuorviActionButton label={t.retry} onPressed={onRetry} className="min-w-200" />
    </CameraNotice>
  )
}
