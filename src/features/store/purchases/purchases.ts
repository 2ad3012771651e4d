import { currentUserId, onUserChange } from '#/backend/session'
import { logger } from '#/core/logger'
import { pause } from '#/core/pause'
import type { StoreProduct } from '#/platform/billing'
import { hasConnection } from '#/platform/connectivity'
import { onResume } from '#/platform/runtime'

import { removeDebugMarkers, saveDebugMarker } from './debug-markers'
import { createFinisher } from './finish-purchases'
import type { GrantServices } from './grant-candy'
import { addPurchase, changePurchase, readPurchases } from './ledger'
import { phaseOf, productKey, setPhase, setReady } from './progress'
import {
  isGranted,
  isUnresolved,
  newPurchase,
  resultOfTap,
  type Purchase,
  type PurchaseResult,
  type Tap,
} from './purchase'

interface PurchaseServices extends Pick<GrantServices, 'billing' | 'report'> {
  /** Shows the result of a purchase to a buyer whose tap has ended. */
  readonly showResult: (result: PurchaseResult, isEventPromised: boolean) => void
}

/** What the buyer was promised when they confirmed. */
export type PurchaseConfirmation = Pick<Purchase, 'isEventPromised'>

/** Asks whether the user wants to pay. */
type Confirm = () => Promise<PurchaseConfirmation | undefined>

/** A tap without a result yet. */
interface Attempt extends Tap {
  /** `since` of the purchase for which the payment sheet was opened. */
  sheet?: number
  /** Only the first result counts. */
  readonly end: (result: PurchaseResult) => void
}

/** How long a user waits for the result of a payment, and for earlier payments before a new one. */
const PAYMENT_TIMEOUT = 90_000
const EARLIER_PAYMENT_TIMEOUT = 5_000
/** How long the cover stays after the sheet has closed. Mostly the candy comes sooner. */
const MAX_COVER_TIME = 10_000

/** A buyer who has signed out still sees the result of a purchase, another user does not. */
const canSeeResult = (buyer: string | null) => [buyer, null].includes(currentUserId())

/**
 * Owns every purchase from the tap to its end: nobody else opens the payment sheet, sends a receipt or completes a
 * purchase. Needs no screen.
 */
export function createPurchases({ billing, report, showResult }: PurchaseServices) {
  /** By product. */
  const attempts = new Map<string, Attempt>()
  let isStarted = false

  function handleResult({ user, product, since, isEventPromised }: Purchase, result: PurchaseResult): void {
    const attempt = attempts.get(product)
    // If an earlier payment is credited during a new attempt, the attempt ends, so that the user does not pay twice.
    if (attempt?.user === user && (isGranted(result) || attempt.sheet === since)) attempt.end(result)
    else if (!isUnresolved(result) && canSeeResult(user)) showResult(result, isEventPromised)
    if (!isUnresolved(result)) removeDebugMarkers({ user, product })
  }

  const finisher = createFinisher({ billing, report, onResult: handleResult })
  const { checkStore, handleReports, reconcile, reconcileIfDue, runOf, scheduleRetry } = finisher

  /** The preliminary result of the latest payment for a product, or undefined if the buyer awaits none. */
  async function awaitedResult({ user, product }: Tap): Promise<PurchaseResult | undefined> {
    const purchases = await readPurchases()
    const state = purchases.findLast((one) => one.isAwaited && one.user === user && one.product === product)?.state
    return state === 'granted' || state === 'completed' ? 'paid' : state
  }

  /** Finishes earlier payments. Returns the result of the tap if they block it. */
  async function findObstacle(tap: Tap): Promise<PurchaseResult | undefined> {
    if (!(await hasConnection())) return 'offline'
    const listed = await checkStore()
    const findObstacles = async () =>
      (await readPurchases()).flatMap((purchase) => {
        const result = resultOfTap(tap, purchase, listed?.has(purchase.receipt) ?? false)
        return result ? [{ purchase, result }] : []
      })
    const running = (await findObstacles()).flatMap(({ purchase }) => runOf(purchase) ?? [])
    await Promise.race([Promise.all(running), pause(EARLIER_PAYMENT_TIMEOUT)])
    const results = (await findObstacles()).map(({ result }) => result)
    // What concerns the product itself says more.
    const result = results.find((one) => one !== 'crediting') ?? results[0]
    return result ?? (listed ? undefined : ((await awaitedResult(tap)) ?? 'notReady'))
  }

  /** Resolves to undefined if the store has sold the product: the result follows. */
  async function openSheet(
    storeProduct: StoreProduct,
    attempt: Attempt,
    { isEventPromised }: PurchaseConfirmation,
  ): Promise<PurchaseResult | undefined> {
    const { user, product } = attempt
    const purchase = newPurchase({ user, product, state: 'paying', isAwaited: true, isEventPromised })
    attempt.sheet = purchase.since
    await addPurchase(purchase)
    saveDebugMarker('sheetOpened', attempt)
    void pause(PAYMENT_TIMEOUT).then(async () => attempt.end((await awaitedResult(attempt)) ?? 'cancelled'))
    const closed = await billing.openSheet(storeProduct, user).catch((error: unknown) => {
      logger.error('Unknown whether the store has sold a product', error)
      return 'unknown' as const
    })
    // The store's report may have been lost.
    await checkStore()
    if (closed === 'unknown') return (await awaitedResult(attempt)) === 'paying' ? 'paying' : undefined
    if (!closed || !(await changePurchase(purchase))) return undefined
    // The store may refuse to sell because of an earlier payment that it does not list yet.
    return closed === 'failed' ? ((await awaitedResult(attempt)) ?? closed) : closed
  }

  async function runAttempt(
    storeProduct: StoreProduct,
    attempt: Attempt,
    confirm: Confirm,
  ): Promise<PurchaseResult | undefined> {
    const isOver = () => attempts.get(attempt.product) !== attempt || currentUserId() !== attempt.user
    const obstacle = await findObstacle(attempt)
    if (obstacle || isOver()) return obstacle ?? 'cancelled'
    saveDebugMarker('tapped', attempt)
    const confirmation = await confirm()
    if (!confirmation || isOver()) return 'cancelled'
    setPhase(attempt.product, 'paying')
    // An earlier payment may have come through while the user was reading.
    const late = await findObstacle(attempt)
    if (late || isOver()) return late ?? 'cancelled'
    return openSheet(storeProduct, attempt, confirmation)
  }

  /** Sells a product to the signed-in user, who confirms it first. Never rejects. */
  async function buy(storeProduct: StoreProduct, confirm: Confirm): Promise<PurchaseResult> {
    const user = currentUserId()
    const product = productKey(storeProduct.id)
    if (user === null) return 'cancelled'
    if (phaseOf(product)) return 'busy'
    setPhase(product, 'asked')
    const result = await new Promise<PurchaseResult>((resolve) => {
      function end(result: PurchaseResult): void {
        if (attempts.get(product) !== attempt) return
        attempts.delete(product)
        resolve(result)
      }
      const attempt: Attempt = { user, product, end }
      attempts.set(product, attempt)
      const work = runAttempt(storeProduct, attempt, confirm).catch((error: unknown) => {
        logger.error('A purchase failed', error)
        return 'failed' as const
      })
      void work.then((result) => result && end(result))
    })
    if (isUnresolved(result)) saveDebugMarker('leftOpen', { user, product })
    else removeDebugMarkers({ user, product })
    setPhase(product)
    void scheduleRetry()
    return canSeeResult(user) ? result : 'cancelled'
  }

  /** A buyer who is only signed out still gets the result of the tap: where the candy is. */
  function handleUserChange(userId: string | null): void {
    if (userId === null) return
    for (const { user, end } of attempts.values()) if (user !== userId) end('signedOut')
    void checkStore()
  }

  /** If the result takes long, only its product waits, and not the whole screen. */
  async function handleReturnFromSheet(): Promise<void> {
    const paying = [...attempts.values()].filter(({ product }) => phaseOf(product) === 'paying')
    if (paying.length === 0) return
    void checkStore()
    await pause(MAX_COVER_TIME)
    for (const attempt of paying) if (attempts.get(attempt.product) === attempt) setPhase(attempt.product, 'settling')
  }

  /** Starts finishing purchases, whether or not a user is signed in. */
  function start(): void {
    if (isStarted) return
    isStarted = true
    billing.onPurchase((purchase) => void handleReports([purchase]))
    billing.onReturn(() => void handleReturnFromSheet())
    onResume(reconcileIfDue)
    onUserChange(handleUserChange)
    if (currentUserId() !== null) void checkStore()
  }

  /** For the store page: nothing can be bought until earlier payments are finished, or 3 s have passed. */
  async function prepare(): Promise<void> {
    start()
    const late = setTimeout(() => setReady(false), 300)
    await reconcile(3_000)
    clearTimeout(late)
    setReady(true)
  }

  return { start, prepare, buy, reconcile }
}
