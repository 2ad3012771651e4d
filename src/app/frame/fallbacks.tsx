import { useEffect } from 'react'

import { texts } from '#/l10n'
import { useOverlay } from '#/navigation'
import { Screen } from '#/ui/controls/Screen'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'
import { FailedView } from '#/ui/lists/FailedView'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

const PageSkeleton = () => (
  <div aria-busy className="grid animate-appear gap-16 p-16">
    <ShimmerLoading className="h-24 w-160 rounded-8" />
    <ShimmerLoading className="h-180 rounded-16" />
    <ShimmerLoading className="h-24 w-200 rounded-8" />
    <ShimmerLoading className="h-180 rounded-16" />
  </div>
)

const FailedPage = ({ retry }: { retry: () => void }) => <FailedView onRetry={retry} />

function ScreenSkeleton() {
  const { close } = useOverlay()
  return (
    <Screen onBack={close}>
      <PageSkeleton />
    </Screen>
  )
}

function FailedScreen({ retry }: { retry: () => void }) {
  const { close } = useOverlay()
  return (
    <Screen onBack={close}>
      <FailedView onRetry={retry} />
    </Screen>
  )
}

/** A dialog that could not be loaded shows a snackbar and closes. The next tap tries again. */
function FailedDialog() {
  const { close } = useOverlay()
  useEffect(() => {
    const t = texts()
    SnackbarUtil.showErrorSnackbar(`${t.errorOccurred} ${t.checkInternet}`)
    close()
  }, [close])
  return null
}

/** Shown instead of a page, full-screen page or dialog that is loading or could not be loaded. */
export const fallbacks = {
  loadingPage: <PageSkeleton />,
  loadingScreen: <ScreenSkeleton />,
  loadingDialog: null,
  FailedPage,
  FailedScreen,
  FailedDialog,
}
