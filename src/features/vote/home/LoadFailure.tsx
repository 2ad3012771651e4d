import { useTexts } from '#/l10n'
import { QuorviFeedback } from '#/ui/controls/Feedback'
import { ErrorIcon } from '#/ui/icons'

interface LoadFailureProps {
  readonly onRetry: () => void
  /** Under what is still shown from before. */
  readonly compact?: boolean
}

/** Says in the place of a section that it could not be loaded. */
export function LoadFailure({ onRetry, compact = false }: LoadFailureProps) {
  const t = useTexts()
  return (
    <div className="w-full px-16 py-12">
      <QuorviFeedback
        message={t.loadFailed}
        icon={ErrorIcon}
        actionLabel={t.retry}
        onAction={onRetry}
        compact={compact}
      />
    </div>
  )
}
