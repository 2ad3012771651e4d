import { currentUserId, onUserChange } from '#/backend/session'
import { logger } from '#/core/logger'
import { pause } from '#/core/pause'
import type { StoreProduct, StorePurchase } from '#/platform/billing'
import { onResume } from '#/platform/runtime'

import { findBlockingOutcome } from './blocking-outcome'
import { saveDebugMarker, removeDebugMarkers } from './debug-markers'
import { isGranted, isUnresolved, type PurchaseConfirmation, type PurchaseOutcome } from './outcome'
import { canonicalProductKey, PURCHASE_TIMEOUT, phaseOf, setPhase, setReady } from './progress'
import { createReconciliation } from './reconciliation'
import type { SettlementServices } from './settle-purchase'
import { isFromCurrentUser, createSettlementQueue } from './settlement-queue'
import { isReceiptShown } from './shown-receipts'
import {
  findUnfinishedPurchase,
  addUnfinishedPurchase,
  removeUnfinishedPurchase,
  saveShownOutcome,
  type UnfinishedPurchase,
} from './unfinished-purchases'

interface PurchaseServices extends SettlementServices {
  /** Tells what became of a purchase to somebody who does not stay for it. */
  readonly showOutcome: (outcome: PurchaseOutcome, isEventPromised?: boolean) => void
}

/** Asks whether somebody wants to pay. */
type Confirm = () => Promise<PurchaseConfirmation | undefined>

/** Somebody who stays until they hear what became of their tap. */
interface PurchaseAttempt {
  readonly userId: string
  /** By `canonicalProductKey`. */
  readonly product: string
  /** What was written down when the payment sheet was opened to them. */
  unfinished?: UnfinishedPurchase
  /** The purchase of which the store has told meanwhile: of older ones only candy is an answer. */
  receipt?: string
  /** Only the first answer counts. */
  readonly end: (outcome: PurchaseOutcome) => void
}

/** How long the cover stays after the sheet has closed; mostly the candy is there by then. */
const MAX_COVER_TIME = 10_000

/**
 * The one owner of every purchase, from the tap to its end. Nobody else opens the payment sheet, sends a receipt or
 * completes a purchase. It needs no screen: whoever leaves the store or the application loses nothing.
 */
export function createPurchaseService(services: PurchaseServices) {
  const { billing, showOutcome } = services
  /** By product. */
  const attempts = new Map<string, PurchaseAttempt>()
  let isStarted = false

  /** Whoever waits for a purchase hears what is new about it, wherever they are by now. */
  async function handleOutcome(
    { productId, receipt }: StorePurchase,
    userId: string,
    outcome: PurchaseOutcome,
  ): Promise<void> {
    const product = canonicalProductKey(productId)
    const unfinished = await findUnfinishedPurchase(userId, product)
    const settlement = typeof outcome === 'object' ? outcome.settlement : undefined
    // Whoever still waits has not seen their receipt, however often the server was asked for it.
    const news = settlement && unfinished ? { settlement: { ...settlement, replayCausedByRetry: true } } : outcome
    const attempt = attempts.get(product)
    if (attempt?.userId === userId && (isGranted(news) || attempt.receipt === receipt)) attempt.end(news)
    // Candy that has come just now is shown to whoever did not wait for it as well.
    else if (unfinished ? !isUnresolved(news) : settlement?.replayed === false)
      showOutcome(news, unfinished?.isEventPromised)
    if (isUnresolved(news)) return
    removeDebugMarkers(product, userId)
    await removeUnfinishedPurchase(userId, product)
  }

  const settling = createSettlementQueue(services, handleOutcome)
  const reconciliation = createReconciliation(billing, settling)
  const { reconcile, reconcileIfDue, scheduleRetry, resetReconciled } = reconciliation

  /** The store tells of a purchase, by itself or because it was asked after the sheet. */
  async function processPurchase(purchase: StorePurchase): Promise<PurchaseOutcome | undefined> {
    const attempt = attempts.get(canonicalProductKey(purchase.productId))
    const isFromAttempt = attempt && (purchase.owner ?? attempt.userId) === attempt.userId
    // The store may tell again of what was used up before.
    if (isFromAttempt && !(await isReceiptShown(purchase.receipt))) {
      attempt.receipt = purchase.receipt
      if (purchase.state === 'pending') attempt.end('pending')
    }
    const { outcome, end } = settling.settle(purchase)
    void end.then(scheduleRetry)
    return outcome
  }

  const context = { ...settling, ...reconciliation, processPurchase }

  /** Asks the store what was bought: its word may have been lost, or come only later. */
  async function findStorePurchase({ product }: PurchaseAttempt): Promise<PurchaseOutcome | undefined> {
    const bought = await settling.findUnconsumed(product).catch(() => undefined)
    return bought && isFromCurrentUser(bought) ? processPurchase(bought) : undefined
  }

  /** Lets the person pay in the store's sheet. Without an answer the end is still to be heard. */
  async function openPaymentSheet(
    storeProduct: StoreProduct,
    attempt: PurchaseAttempt,
    agreement: PurchaseConfirmation,
  ): Promise<PurchaseOutcome | undefined> {
    const { userId, product } = attempt
    const earlier = await findUnfinishedPurchase(userId, product)
    const unfinished: UnfinishedPurchase = { userId, product, since: Date.now(), told: 'unheard', ...agreement }
    attempt.unfinished = unfinished
    await addUnfinishedPurchase(unfinished)
    saveDebugMarker('sheetOpened', product, userId)
    void pause(PURCHASE_TIMEOUT).then(() => attempt.end(attempt.receipt ? 'unsettled' : 'unheard'))
    const answer = await billing.openSheet(storeProduct, userId).catch((error: unknown) => {
      logger.error('Nobody knows whether the store has sold a product', error)
      return 'unheard' as const
    })
    const bought = await findStorePurchase(attempt)
    if (bought || !answer || answer === 'unheard') return bought ?? answer
    await removeUnfinishedPurchase(userId, product, unfinished.since)
    // The store may refuse to sell because of an earlier payment that it does not list yet.
    return answer === 'failed' && earlier ? 'unheard' : answer
  }

  /** From the tap to the end, or to where it is still to be heard. */
  async function runAttempt(
    storeProduct: StoreProduct,
    attempt: PurchaseAttempt,
    confirm: Confirm,
  ): Promise<PurchaseOutcome | undefined> {
    const isCurrentAttempt = () => attempts.get(attempt.product) === attempt && currentUserId() === attempt.userId
    const obstacle = await findBlockingOutcome(attempt, context)
    if (obstacle) return obstacle
    saveDebugMarker('tapped', attempt.product, attempt.userId)
    const agreement = await confirm()
    if (!agreement || !isCurrentAttempt()) return 'cancelled'
    setPhase(attempt.product, 'paying')
    // The store may have learnt only now of what was paid before.
    const late = await findBlockingOutcome(attempt, context)
    if (late || !isCurrentAttempt()) return late ?? 'cancelled'
    return openPaymentSheet(storeProduct, attempt, agreement)
  }

  /** Sells a product to whoever is signed in and confirms it. It never fails. */
  async function buy(storeProduct: StoreProduct, confirm: Confirm): Promise<PurchaseOutcome> {
    const userId = currentUserId()
    const product = canonicalProductKey(storeProduct.id)
    if (userId === null) return 'cancelled'
    if (phaseOf(product)) return 'busy'
    setPhase(product, 'asked')
    let end!: PurchaseAttempt['end']
    const ended = new Promise<PurchaseOutcome>((resolve) => (end = resolve))
    const attempt: PurchaseAttempt = { userId, product, end }
    attempts.set(product, attempt)
    const served = runAttempt(storeProduct, attempt, confirm).catch((error: unknown) => {
      logger.error('A purchase failed', error)
      return 'failed' as const
    })
    void served.then((answer) => answer && end(answer))
    const outcome = await ended
    attempts.delete(product)
    if (isUnresolved(outcome)) {
      saveDebugMarker('leftOpen', product, userId)
      if (attempt.unfinished) await saveShownOutcome(attempt.unfinished, outcome)
      void scheduleRetry()
    } else removeDebugMarkers(product, userId)
    setPhase(product)
    // Somebody else need not know.
    return [userId, null].includes(currentUserId()) ? outcome : 'cancelled'
  }

  /** Somebody else is here, or nobody. Whoever was signed out while they paid still hears where their candy is. */
  function handleUserChange(userId: string | null): void {
    resetReconciled()
    if (userId === null) return
    for (const attempt of attempts.values()) if (attempt.userId !== userId) attempt.end('signedOut')
    void reconcile()
  }

  /** When it takes long to hear what became of a payment, only its product waits, and not the person. */
  async function handleReturnFromSheet(attempt: PurchaseAttempt): Promise<void> {
    if (phaseOf(attempt.product) !== 'paying') return
    void findStorePurchase(attempt)
    await pause(MAX_COVER_TIME)
    if (attempts.get(attempt.product) === attempt) setPhase(attempt.product, 'settling')
  }

  /** From now on purchases are taken care of, whoever is signed in. */
  function start(): void {
    if (isStarted) return
    isStarted = true
    billing.onPurchase((purchase) => void processPurchase(purchase))
    billing.onReturn(() => attempts.forEach((attempt) => void handleReturnFromSheet(attempt)))
    onResume(reconcileIfDue)
    onUserChange(handleUserChange)
    if (currentUserId() !== null) void reconcile()
  }

  /** The store is being opened: until it is known what was paid before, nothing can be bought. */
  async function prepare(): Promise<void> {
    start()
    resetReconciled()
    const late = setTimeout(() => setReady(false), 300)
    // Longer takes only what the server does not settle, and a tap says so.
    await reconcile(3_000)
    clearTimeout(late)
    setReady(true)
  }

  return { start, prepare, buy, reconcile }
}
