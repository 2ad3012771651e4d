import { useEffect } from 'react'

import { texts } from '#/l10n'
import { useOverlay } from '#/navigation'
import { Screen } from '#/ui/controls/Screen'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'
import { FailedView } from '#/ui/lists/FailedView'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

/** The outline of a page that is on its way. */
const PageSkeleton = () => (
  <div aria-busy className="grid animate-appear gap-16 p-16">
    <ShimmerLoading className="h-24 w-160 rounded-8" />
    <ShimmerLoading className="h-180 rounded-16" />
    <ShimmerLoading className="h-24 w-200 rounded-8" />
    <ShimmerLoading className="h-180 rounded-16" />
  </div>
)

const FailedPage = ({ retry }: { retry: () => void }) => <FailedView onRetry={retry} />

function FailedScreen({ retry }: { retry: () => void }) {
  const { close } = useOverlay()
  return (
    <Screen onBack={close}>
      <FailedView onRetry={retry} />
    </Screen>
  )
}

/** A dialog has no place to say so in: it goes, and the next tap tries again. */
function FailedDialog() {
  const { close } = useOverlay()
  useEffect(() => {
    const t = texts()
    SnackbarUtil.showErrorSnackbar(`${t.errorOccurred} ${t.checkInternet}`)
    close()
  }, [close])
  return null
}

/** What is seen in place of what the page table could not give, or not yet. */
export const fallbacks = { waiting: <PageSkeleton />, FailedPage, FailedScreen, FailedDialog }
