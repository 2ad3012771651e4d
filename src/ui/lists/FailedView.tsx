import { useTexts } from '#/l10n'

import noConnection from '../art/empty-no-connection.svg'
import { PictureNotice } from './PictureNotice'

interface FailedViewProps {
  readonly title?: string
  readonly message?: string
  readonly onRetry: () => void
  readonly isRetrying?: boolean
}

/** What a page or a list shows when it could not be loaded. */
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
