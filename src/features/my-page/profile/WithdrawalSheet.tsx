/*
 * Warns before the account is deleted, shows the wallet and the earliest time to join again, and
 * asks for confirmation. The confirm button starts to work once the reading time has passed
 * without a touch. The sheet hands its result to whoever opened it: true after a deletion, false
 * after a cancellation or when the session has ended. While a deletion runs, cancelling and
 * dismissing are blocked, so that its real outcome is reported.
 */
import { useMutation } from '@tanstack/react-query'
import { useEffect, useState } from 'react'

import { serverNow } from '#/backend/server-clock'
import { useUserId } from '#/backend/session'
import { DAY } from '#/core/date-time'
import { isLoggedIn } from '#/features/account'
import { WalletSummaryPanel } from '#/features/wallet/panel/WalletSummaryPanel'
import { useLocale, useTexts } from '#/l10n'
import { formatLongDateTime } from '#/l10n/local-format'
import { useOverlay } from '#/navigation'
import { errorReporter } from '#/platform/error-reporter'
import { QuorviActionButton } from '#/ui/controls/ActionButton'
import { showSimpleDialog } from '#/ui/dialogs'
import { BottomSheet } from '#/ui/dialogs/BottomSheet'
import { preventDismiss } from '#/ui/dialogs/use-dialog-root'
import { errorMessageOf } from '#/ui/feedback/error-message'

import { withdrawAccount } from './withdrawal'

/** In milliseconds: a second to read the warning, after the sheet has slid in. */
const TIME_TO_READ = 1_300
/** A deleted account cannot be created again for so long. */
const DAYS_UNTIL_REJOIN = 30
const rejoinTime = () => {
  const time = serverNow()
  // The spread keeps the time's other fields; just the microseconds move on, by 30 days.
  return { ...time, micros: time.micros + DAYS_UNTIL_REJOIN * DAY }
}

/** Whether the user has had time to read. An earlier touch starts that time again: impatient taps must not confirm. */
function useHasRead(): boolean {
  const [hasRead, setHasRead] = useState(false)
  useEffect(() => {
    // Once the time is up, no listener is added again, so later touches do not disable the button.
    if (hasRead) return
    let timer = 0
    // Each touch cancels the running timer: a tap 1,000 ms after the start moves the end from
    // 1,300 to 2,300 ms.
    const restart = () => {
      clearTimeout(timer)
      timer = window.setTimeout(() => setHasRead(true), TIME_TO_READ)
    }
    restart()
    document.addEventListener('pointerdown', restart)
    // Without the cleanup, the timer and the listener on the document would outlive the sheet.
    return () => {
      clearTimeout(timer)
      document.removeEventListener('pointerdown', restart)
    }
  }, [hasRead])
  return hasRead
}

/** The warning before deleting the account. Taps outside do not close it, and the button is disabled at first. */
export function WithdrawalSheet() {
  const t = useTexts()
  const locale = useLocale()
  const { close } = useOverlay<boolean>()
  const isSignedIn = useUserId() !== null
  // Computed once and kept in state, so the date does not shift with each render.
  const [rejoin] = useState(rejoinTime)
  const hasRead = useHasRead()
  const { mutate, isPending } = useMutation({
    mutationFn: withdrawAccount,
    onSuccess: () => close(true),
    onError(error) {
      void errorReporter.captureException(error)
      void showSimpleDialog({ type: 'error', content: isLoggedIn() ? t.withdrawalFailed : errorMessageOf(error) })
    },
  })
  useEffect(() => {
    // A deletion ends in a logout, so the session disappears while the mutation still runs.
    // Without the check of isPending this would report false for a successful deletion; onSuccess
    // runs before the mutation stops being pending, so close(true) comes first.
    if (!isSignedIn && !isPending) close(false)
  }, [isSignedIn, isPending, close])
  return (
    <BottomSheet
      title={t.withdrawal}
      isFixed
      onDismiss={isPending ? preventDismiss : undefined}
      buttons={
        <>
          <QuorviActionButton
            label={t.withdraw}
            isLoading={isPending}
            onPressed={hasRead ? () => mutate() : undefined}
            className="flex-1"
          />
          <QuorviActionButton
            variant="secondary"
            label={t.cancel}
            onPressed={isPending ? undefined : () => close(false)}
            className="flex-1"
          />
        </>
      }
    >
      <p>{t.withdrawalWarning}</p>
      <div className="mt-16">
        <WalletSummaryPanel />
      </div>
      <p className="mt-24 text-center font-semibold">{t.whenCanIRejoin}</p>
      <p className="mt-4 text-center text-grey-700">
        {t.canRejoinOn} <b className="inline-block font-bold text-grey-900">{formatLongDateTime(rejoin, locale)}</b>
      </p>
    </BottomSheet>
  )
}
