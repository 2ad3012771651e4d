import { queryClient } from '#/backend/query-client'
import { useTexts } from '#/l10n'
import { QuorviFeedback } from '#/ui/controls/Feedback'
import { ErrorIcon } from '#/ui/icons'

/** Sections mostly fail together, for want of a network: one tap tries them all again. */
const retry = () =>
  void queryClient.refetchQueries({ type: 'active', predicate: ({ state }) => state.status === 'error' })

/** Says in the place of a section that it could not be loaded; `compact` under what is still shown from before. */
export function LoadFailure({ compact = false }: { compact?: boolean }) {
  const t = useTexts()
  return (
    <div className="w-full px-16 py-12">
      <QuorviFeedback
        message={t.loadFailed}
        icon={ErrorIcon}
        actionLabel={t.retry}
        onAction={retry}
        compact={compact}
      />
    </div>
  )
}
