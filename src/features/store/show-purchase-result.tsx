/*
 * Turns a purchase result into at most one dialog and shows such dialogs one after another. A call
 * joins the chain in `lastDialog`, and when its turn comes `show` picks the form: the receipt for
 * a settlement, an error dialog with a title for a refusal or a deleted account, and a text from
 * `messages` for the other strings. A cancelled purchase shows nothing.
 */
import { Dialog } from '@base-ui/react/dialog'

import { currentUserId } from '#/backend/session'
import { showCandyRewardReceiptDialog } from '#/features/wallet/receipt'
import { texts, type TextKey } from '#/l10n'
import { receiptOfPurchase } from '#/models/candy-receipt'
import type { PurchaseSettlementResultModel } from '#/models/purchase-settlement'
import { showSimpleDialog } from '#/ui/dialogs'
import { TimeIcon } from '#/ui/icons'

import { failureForTesters } from './failure-for-testers'
import type { PurchaseResult } from './purchases/purchase'

/**
 * `Exclude` leaves just the strings that `show` looks up here, so a new string in `PurchaseResult`
 * does not compile until it has a text or is excluded.
 */
const messages: Readonly<
  Record<Exclude<PurchaseResult, object | 'cancelled' | 'refused' | 'accountDeleted'>, TextKey>
> = {
  grantedBefore: 'purchaseDone',
  pending: 'paymentNotCompleted',
  paid: 'paymentReceived',
  signedOut: 'signInForCandy',
  failed: 'purchaseFailed',
  offline: 'checkInternet',
  paying: 'paymentNotConfirmed',
  ownedByOther: 'previousPaymentInProgress',
  restartNeeded: 'buyAgainAfterRestart',
  crediting: 'earlierPaymentIsOpen',
  notReady: 'initializing',
  busy: 'purchaseInProgress',
}

/** What to do until the payment is complete: one paragraph for each line. */
const PendingMessage = ({ text }: { text: string }) => (
  <div className="flex flex-wrap gap-12 text-left">
    <TimeIcon aria-hidden className="size-24 shrink-0 text-primary" />
    <Dialog.Title render={<div />} className="flex min-w-min flex-1 flex-col gap-8">
      {text.split('\n').map((line) => (
        <p key={line}>{line}</p>
      ))}
    </Dialog.Title>
  </div>
)

/** The state of the bonus that an event has promised, unless the receipt shows it. */
function eventMessage({ promotion }: PurchaseSettlementResultModel): string | undefined {
  const t = texts()
  if (!promotion || promotion.state === 'GRANTED') return undefined
  // With `ELIGIBLE` the bonus is still in review; a state outside these two, apart from `GRANTED`,
  // counts as missed.
  return ['PENDING_TIME', 'ELIGIBLE'].includes(promotion.state) ? t.promotionInReview : t.eventBonusMissed
}

async function show(result: PurchaseResult, isEventPromised: boolean): Promise<void> {
  if (result === 'cancelled') return
  const t = texts()
  if (typeof result === 'object') {
    const { settlement } = result
    const receipt = receiptOfPurchase(settlement)
    // Without a receipt, a replayed settlement is still confirmed as done, and one that is not
    // replayed ends without a dialog.
    if (receipt) await showCandyRewardReceiptDialog(receipt, isEventPromised ? eventMessage(settlement) : undefined)
    else if (settlement.replayed) await showSimpleDialog({ content: t.purchaseDone })
    return
  }
  if (result === 'refused') {
    const content = `${t.paymentIsReturned}\n${t.askInQna}`
    await showSimpleDialog({ type: 'error', title: t.receiptVerificationFailed, content })
    return
  }
  if (result === 'accountDeleted') {
    await showSimpleDialog({ type: 'error', title: t.withdrawnMember, content: t.paymentIsReturned })
    return
  }
  const text = t[messages[result]]
  // Tested before the line breaks, so a failure stays an error dialog even if its text has several
  // lines.
  if (result === 'failed') await showSimpleDialog({ content: await failureForTesters(text), type: 'error' })
  else if (text.includes('\n')) await showSimpleDialog({ contentWidget: <PendingMessage text={text} /> })
  else await showSimpleDialog({ content: text })
}

let lastDialog: Promise<unknown> = Promise.resolve()

/** Shows the result of a purchase to the signed-in user, after those that are still open. */
export function showPurchaseResult(result: PurchaseResult, isEventPromised = false): Promise<void> {
  const buyer = currentUserId()
  // The user is compared again when the turn comes: if somebody else has signed in while an
  // earlier dialog was open, this result is skipped and the promise resolves.
  const dialog = lastDialog.then(() => (currentUserId() === buyer ? show(result, isEventPromised) : undefined))
  // The chain continues from the caught promise, so one failed dialog does not block the next. The
  // caller still gets the rejection through `dialog`.
  lastDialog = dialog.catch(() => undefined)
  return dialog
}
