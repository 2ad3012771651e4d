import { Dialog } from '@base-ui/react/dialog'

import { currentUserId } from '#/backend/session'
import { showCandyRewardReceiptDialog } from '#/features/wallet/receipt'
import { texts, type TextKey } from '#/l10n'
import { receiptOfPurchase } from '#/models/candy-receipt'
import type { PurchaseSettlementResultModel } from '#/models/purchase-settlement'
import { showSimpleDialog } from '#/ui/dialogs'
import { TimeIcon } from '#/ui/icons'

import { failureForTesters } from './failure-for-testers'
import type { PurchaseOutcome } from './purchases/outcome'

/** What the person reads. Whoever cancels is told nothing. */
const notices: Readonly<Record<Exclude<PurchaseOutcome, object | 'cancelled' | 'refused'>, TextKey>> = {
  grantedBefore: 'purchaseDone',
  pending: 'paymentNotCompleted',
  unsettled: 'paymentReceived',
  signedOut: 'signInForCandy',
  failed: 'purchaseFailed',
  offline: 'checkInternet',
  unheard: 'paymentNotConfirmed',
  held: 'previousPaymentInProgress',
  heldUntilRestart: 'buyAgainAfterRestart',
  crediting: 'earlierPaymentIsOpen',
  notReady: 'initializing',
  busy: 'purchaseInProgress',
}

/** What to do while the money or the candy is on its way: one paragraph for each line. */
const Patience = ({ text }: { text: string }) => (
  <div className="flex flex-wrap gap-12 text-left">
    <TimeIcon aria-hidden className="size-24 shrink-0 text-primary" />
    <Dialog.Title render={<div />} className="flex min-w-min flex-1 flex-col gap-8">
      {text.split('\n').map((line) => (
        <p key={line}>{line}</p>
      ))}
    </Dialog.Title>
  </div>
)

/** What became of the bonus that an event has promised, where the receipt does not show it. */
function wordOnEvent({ promotion }: PurchaseSettlementResultModel): string | undefined {
  const t = texts()
  if (!promotion || promotion.state === 'GRANTED') return undefined
  return ['PENDING_TIME', 'ELIGIBLE'].includes(promotion.state) ? t.promotionInReview : t.eventBonusMissed
}

async function show(outcome: PurchaseOutcome, isEventPromised: boolean): Promise<void> {
  if (outcome === 'cancelled') return
  const t = texts()
  if (typeof outcome === 'object') {
    const { settlement } = outcome
    const receipt = receiptOfPurchase(settlement)
    if (receipt) await showCandyRewardReceiptDialog(receipt, isEventPromised ? wordOnEvent(settlement) : undefined)
    else if (settlement.replayed) await showSimpleDialog({ content: t.purchaseDone })
    return
  }
  if (outcome === 'refused') {
    await showSimpleDialog({ type: 'error', title: t.receiptVerificationFailed, content: t.paymentIsReturned })
    return
  }
  const text = t[notices[outcome]]
  if (outcome === 'failed') await showSimpleDialog({ content: await failureForTesters(text), type: 'error' })
  else if (text.includes('\n')) await showSimpleDialog({ contentWidget: <Patience text={text} /> })
  else await showSimpleDialog({ content: text })
}

let lastWord: Promise<unknown> = Promise.resolve()

/**
 * Shows the candy that a purchase has brought, or says what became of it. Candy that comes while its buyer still reads
 * that they have to wait is shown after that.
 */
export function showPurchaseOutcome(outcome: PurchaseOutcome, isEventPromised = false): Promise<void> {
  const buyer = currentUserId()
  const word = lastWord.then(() => (currentUserId() === buyer ? show(outcome, isEventPromised) : undefined))
  // One that could not be shown holds back no other.
  lastWord = word.catch(() => undefined)
  return word
}
