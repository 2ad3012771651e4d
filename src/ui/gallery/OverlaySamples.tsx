/*
 * Lets a tester open the app's dialogs, overlays, snackbars and loading states by tapping buttons.
 * Dialogs and Notices each render a row of Open buttons whose callbacks call the shared display
 * functions. Most of these calls leave no state here; only the LoadingOverlay sample keeps a flag.
 * The empty and failed views need no tap and are rendered in place.
 */
import { useState } from 'react'

import { useTexts } from '#/l10n'
import { overlay, show } from '#/navigation'

import { QuorviActionButton } from '../controls/ActionButton'
import { copyTextWithNotice } from '../copy'
import { showFullScreenDialog, showPatchRestartDialog, showSimpleDialog } from '../dialogs'
import { showOverlayNotification } from '../feedback/showOverlayNotification'
import { SnackbarUtil } from '../feedback/SnackbarUtil'
import { EmptyView } from '../lists/EmptyView'
import { FailedView } from '../lists/FailedView'
import { saveLoading } from '../loading/AppSaveLoadingOverlay'
import { LoadingOverlay } from '../loading/LoadingOverlay'
import { LoadingView } from '../loading/LoadingView'
import { SmoothCircularCountdown } from '../motion/SmoothCircularCountdown'
import { Row, Section } from './Section'

/**
 * The import runs inside a callback, so the popup's module is not part of this module's static
 * imports. The then step picks the named export, which must keep its name.
 */
const samplePopup = overlay('SamplePopup', () => import('./SamplePopup').then((module) => module.SamplePopup))
const sampleSheet = overlay('SampleSheet', () => import('./SampleSheet').then((module) => module.SampleSheet))

/**
 * The callback may be synchronous or return a promise. Its result is discarded, so nothing here
 * waits for a dialog to close or handles its rejection.
 */
const Open = ({ label, open }: { label: string; open: () => unknown }) => (
  <QuorviActionButton variant="secondary" label={label} onPressed={() => void open()} />
)

function Dialogs() {
  const t = useTexts()
  // The dialogs come one after the other: the error dialog opens only once the first has resolved
  // to a truthy value. A falsy answer ends the sequence.
  const nested = async () => {
    if (await showSimpleDialog({ title: t.purchaseConfirmation, content: t.confirmPurchase, cancel: true }))
      await showSimpleDialog({ type: 'error', title: t.error, content: t.paymentNotConfirmed })
  }
  return (
    <Section title="Dialogs">
      <Row>
        <Open label="Normal" open={nested} />
        <Open label="Error" open={() => showSimpleDialog({ type: 'error', content: t.unknownError, cancel: true })} />
        <Open label="Copy" open={() => copyTextWithNotice('Quorvi')} />
        <Open label="Full screen" open={() => showFullScreenDialog('Full screen', <EmptyView />)} />
        <Open label="Update" open={showPatchRestartDialog} />
        <Open label="Popup" open={() => show(samplePopup())} />
        <Open label="Sheet" open={() => show(sampleSheet())} />
      </Row>
    </Section>
  )
}

function Notices() {
  const t = useTexts()
  // Only the embedded LoadingOverlay below depends on this flag. The saving overlay is driven by
  // calls on the imported saveLoading instead.
  const [isLoading, setLoading] = useState(false)
  const save = () => {
    saveLoading.show()
    // The timer is not tied to the component, so the overlay is hidden after two seconds even if
    // this section has been unmounted by then. The method is passed without its object, so it must
    // not depend on this.
    setTimeout(saveLoading.hide, 2_000)
  }
  const notify = () =>
    showOverlayNotification(
      <div className="m-16 flex items-center gap-12 rounded-16 bg-white p-16 shadow-card">
        <SmoothCircularCountdown seconds={5} />
        {t.updateReady}
      </div>,
    )
  return (
    <Section title="Notices and loading">
      <Row>
        <Open label="Success" open={() => SnackbarUtil.showSuccessSnackbar(t.purchaseDone)} />
        <Open label="Failure" open={() => SnackbarUtil.showErrorSnackbar(t.purchaseFailed)} />
        <Open label="Warning" open={() => SnackbarUtil.showWarningSnackbar(t.purchaseInProgress)} />
        <Open label="Info" open={() => SnackbarUtil.showInfoSnackbar(t.balanceRefreshesShortly)} />
        <Open label="Notification" open={notify} />
        <Open label="Saving" open={save} />
        <Open label="LoadingOverlay" open={() => setLoading(!isLoading)} />
      </Row>
      <div className="h-160 w-full overflow-hidden rounded-16">
        <LoadingOverlay isVisible={isLoading}>
          <LoadingView />
        </LoadingOverlay>
      </div>
    </Section>
  )
}

/**
 * The views get no message, which makes them show their default texts. FailedView requires
 * onRetry, hence the callback that does nothing.
 */
export const OverlaySamples = () => (
  <>
    <Dialogs />
    <Notices />
    <Section title="EmptyView, FailedView">
      <EmptyView />
      <EmptyView isSearch />
      <FailedView onRetry={() => {}} />
    </Section>
  </>
)
