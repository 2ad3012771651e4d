import { useTexts } from '#/l10n'
import { FailedView } from '#/ui/lists/FailedView'

/** Replaces the app if the start has failed. */
export const InitializationErrorScreen = ({ onRetry }: { onRetry: () => void }) => (
  <main className="h-dvh bg-white">
    <h1 className="sr-only">Quorvi</h1>
    <FailedView message={useTexts().startFailed} onRetry={onRetry} />
  </main>
)

/** Replaces the app if the phone was offline at the start. */
export const NetworkErrorScreen = (props: { onRetry: () => void; isRetrying: boolean }) => (
  <main className="h-dvh bg-white">
    <h1 className="sr-only">Quorvi</h1>
    <FailedView title={useTexts().networkError} {...props} />
  </main>
)
