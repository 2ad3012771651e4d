import { useTexts } from '#/l10n'
import noConnection from '#/ui/art/empty-no-connection.svg'

import { PictureNotice } from '../frame/PictureNotice'

/** In place of the application when its start failed. */
export function InitializationErrorScreen({ onRetry }: { onRetry: () => void }) {
  const t = useTexts()
  return (
    <div className="h-dvh bg-white">
      <PictureNotice
        picture={noConnection}
        title={t.errorOccurred}
        text={t.initializing}
        action={{ label: t.retry, onPressed: onRetry }}
      />
    </div>
  )
}

/** In place of the application while the phone is offline. */
export function NetworkErrorScreen({ onRetry }: { onRetry: () => void }) {
  const t = useTexts()
  return (
    <div className="h-dvh bg-white">
      <PictureNotice
        picture={noConnection}
        title={t.networkError}
        text={t.checkInternet}
        action={{ label: t.retry, onPressed: onRetry }}
      />
    </div>
  )
}
