import { useTexts } from '#/l10n'
import { FailedView } from '#/ui/lists/FailedView'

/** In place of the application when its start failed. */
export const InitializationErrorScreen = ({ onRetry }: { onRetry: () => void }) => (
  <main className="h-dvh bg-white">
    <h1 className="sr-only">Quorvi</h1>
    <FailedView message={useTexts().startFailed} onRetry={onRetry} />
  </main>
)

/** In place of the application while the phone is offline. */
export const NetworkErrorScreen = (props: { onRetry: () => void; isRetrying: boolean }) => (
  <main className="h-dvh bg-white">
    <h1 className="sr-only">Quorvi</h1>
    <FailedView title={useTexts().networkError} {...props} />
  </main>
)
