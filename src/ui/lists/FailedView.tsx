import { useTexts } from '#/l10n'

import noConnection from '../art/empty-no-connection.svg'
import { QuorviFeedback } from '../controls/Feedback'
import { ErrorIcon } from '../icons'
import { PictureNotice } from './PictureNotice'

interface FailedViewProps {
  readonly title?: string
  readonly message?: string
  readonly onRetry: () => void
  readonly isRetrying?: boolean
}

/** Replaces a page or list that could not be loaded. */
export function FailedView({ title, message, onRetry, isRetrying = false }: FailedViewProps) {
  const t = useTexts()
  return (
    <PictureNotice
      picture={noConnection}
      title={title ?? t.errorOccurred}
      message={message ?? t.checkInternet}
      action={{ label: t.retry, onPressed: onRetry, isLoading: isRetrying }}
    />
  )
}

/** For a part of a page that could not be loaded, or whose refetch failed: the previous data stays above it. */
export function FailedPart({ message, onRetry }: { message?: string; onRetry: () => void }) {
  const t = useTexts()
  return (
    <div className="w-full rounded-12 bg-grey-100 p-12">
      <QuorviFeedback
        compact
        icon={ErrorIcon}
        message={message ?? t.loadFailed}
        actionLabel={t.retry}
        onAction={onRetry}
      />
    </div>
  )
}
