import { currentUserId, onPersonChange } from '#/backend/session'
import { logger } from '#/core/logger'
import { pause } from '#/core/pause'
import type { StoreProduct, StorePurchase } from '#/platform/billing'
import { onResume } from '#/platform/runtime'

import { awaitedCandy, beginWaiting, endWaiting, noteTold, type AwaitedCandy } from './awaited-candy'
import { catchingUp } from './catch-up'
import { findObstacle } from './find-obstacle'
import { isGranted, isOpen, type Agreement, type PurchaseOutcome } from './outcome'
import { canonicalProductKey, PATIENCE, phaseOf, setPhase, setReady } from './progress'
import { isCandySeen } from './seen-candy'
import type { SettlingServices } from './settle-purchase'
import { isOwn, purchaseSettling } from './settling'
import { leaveTrace, removeTraces } from './traces'

interface PurchaseServices extends SettlingServices {
  /** Tells what became of a purchase to somebody who does not stay for it. */
  readonly tell: (outcome: PurchaseOutcome, isEventPromised?: boolean) => void
}

/** Asks whether somebody wants to pay. */
type Confirm = () => Promise<Agreement | undefined>

/** Somebody who stays until they hear what became of their tap. */
interface Wait {
  readonly userId: string
  /** By `canonicalProductKey`. */
  readonly product: string
  /** What was written down when the payment sheet was opened to them. */
  awaited?: AwaitedCandy
  /** The purchase of which the store has told meanwhile: of older ones only candy is an answer. */
  receipt?: string
  /** Only the first answer counts. */
  readonly end: (outcome: PurchaseOutcome) => void
}

/** How long the cover stays after the sheet has closed; mostly the candy is there by then. */
const COVERED = 10_000

/**
 * The one owner of every purchase, from the tap to its end. Nobody else opens the payment sheet, sends a receipt or
 * completes a purchase. It needs no screen: whoever leaves the store or the application loses nothing.
 */
export function purchaseOwner(services: PurchaseServices) {
  const { billing, tell } = services
  /** By product. */
  const waits = new Map<string, Wait>()
  let isStarted = false

  /** Whoever waits for a purchase hears what is new about it, wherever they are by now. */
  async function hear({ productId, receipt }: StorePurchase, userId: string, outcome: PurchaseOutcome): Promise<void> {
    const product = canonicalProductKey(productId)
    const awaited = await awaitedCandy(userId, product)
    const settlement = typeof outcome === 'object' ? outcome.settlement : undefined
    // Whoever still waits has not seen their receipt, however often the server was asked for it.
    const news = settlement && awaited ? { settlement: { ...settlement, replayCausedByRetry: true } } : outcome
    const wait = waits.get(product)
    if (wait?.userId === userId && (isGranted(news) || wait.receipt === receipt)) wait.end(news)
    // Candy that has come just now is shown to whoever did not wait for it as well.
    else if (awaited ? !isOpen(news) : settlement?.replayed === false) tell(news, awaited?.isEventPromised)
    if (isOpen(news)) return
    removeTraces(product, userId)
    await endWaiting(userId, product)
  }

  const settling = purchaseSettling(services, hear)
  const catching = catchingUp(billing, settling)
  const { catchUp, catchUpAgain, setAlarm, forgetDecided } = catching

  /** The store tells of a purchase, by itself or because it was asked after the sheet. */
  async function take(purchase: StorePurchase): Promise<PurchaseOutcome | undefined> {
    const wait = waits.get(canonicalProductKey(purchase.productId))
    const isTheirs = wait && (purchase.owner ?? wait.userId) === wait.userId
    // The store may tell again of what was used up before.
    if (isTheirs && !(await isCandySeen(purchase.receipt))) {
      wait.receipt = purchase.receipt
      if (purchase.state === 'pending') wait.end('pending')
    }
    const { outcome, end } = settling.settle(purchase)
    void end.then(setAlarm)
    return outcome
  }

  const till = { ...settling, ...catching, take }

  /** Asks the store what was bought: its word may have been lost, or come only later. */
  async function lookFor({ product }: Wait): Promise<PurchaseOutcome | undefined> {
    const bought = await settling.heldOf(product).catch(() => undefined)
    return bought && isOwn(bought) ? take(bought) : undefined
  }

  /** Lets the person pay in the store's sheet. Without an answer the end is still to be heard. */
  async function pay(
    storeProduct: StoreProduct,
    wait: Wait,
    agreement: Agreement,
  ): Promise<PurchaseOutcome | undefined> {
    const { userId, product } = wait
    const earlier = await awaitedCandy(userId, product)
    const awaited: AwaitedCandy = { userId, product, since: Date.now(), told: 'unheard', ...agreement }
    wait.awaited = awaited
    await beginWaiting(awaited)
    leaveTrace('sheetOpened', product, userId)
    void pause(PATIENCE).then(() => wait.end(wait.receipt ? 'unsettled' : 'unheard'))
    const answer = await billing.openSheet(storeProduct, userId).catch((error: unknown) => {
      logger.error('Nobody knows whether the store has sold a product', error)
      return 'unheard' as const
    })
    const bought = await lookFor(wait)
    if (bought || !answer || answer === 'unheard') return bought ?? answer
    await endWaiting(userId, product, awaited.since)
    // The store may refuse to sell because of an earlier payment that it does not list yet.
    return answer === 'failed' && earlier ? 'unheard' : answer
  }

  /** From the tap to the end, or to where it is still to be heard. */
  async function serve(storeProduct: StoreProduct, wait: Wait, confirm: Confirm): Promise<PurchaseOutcome | undefined> {
    const isStillMeant = () => waits.get(wait.product) === wait && currentUserId() === wait.userId
    const obstacle = await findObstacle(wait, till)
    if (obstacle) return obstacle
    leaveTrace('tapped', wait.product, wait.userId)
    const agreement = await confirm()
    if (!agreement || !isStillMeant()) return 'cancelled'
    setPhase(wait.product, 'paying')
    // The store may have learnt only now of what was paid before.
    const late = await findObstacle(wait, till)
    if (late || !isStillMeant()) return late ?? 'cancelled'
    return pay(storeProduct, wait, agreement)
  }

  /** Sells a product to whoever is signed in and confirms it. It never fails. */
  async function buy(storeProduct: StoreProduct, confirm: Confirm): Promise<PurchaseOutcome> {
    const userId = currentUserId()
    const product = canonicalProductKey(storeProduct.id)
    if (userId === null) return 'cancelled'
    if (phaseOf(product)) return 'busy'
    setPhase(product, 'asked')
    let end!: Wait['end']
    const ended = new Promise<PurchaseOutcome>((resolve) => (end = resolve))
    const wait: Wait = { userId, product, end }
    waits.set(product, wait)
    const served = serve(storeProduct, wait, confirm).catch((error: unknown) => {
      logger.error('A purchase failed', error)
      return 'failed' as const
    })
    void served.then((answer) => answer && end(answer))
    const outcome = await ended
    waits.delete(product)
    if (isOpen(outcome)) {
      leaveTrace('leftOpen', product, userId)
      if (wait.awaited) await noteTold(wait.awaited, outcome)
      void setAlarm()
    } else removeTraces(product, userId)
    setPhase(product)
    // Somebody else need not know.
    return [userId, null].includes(currentUserId()) ? outcome : 'cancelled'
  }

  /** Somebody else is here, or nobody. Whoever was signed out while they paid still hears where their candy is. */
  function changePerson(userId: string | null): void {
    forgetDecided()
    if (userId === null) return
    for (const wait of waits.values()) if (wait.userId !== userId) wait.end('signedOut')
    void catchUp()
  }

  /** When it takes long to hear what became of a payment, only its product waits, and not the person. */
  async function comeBack(wait: Wait): Promise<void> {
    if (phaseOf(wait.product) !== 'paying') return
    void lookFor(wait)
    await pause(COVERED)
    if (waits.get(wait.product) === wait) setPhase(wait.product, 'settling')
  }

  /** From now on purchases are taken care of, whoever is signed in. */
  function start(): void {
    if (isStarted) return
    isStarted = true
    billing.onPurchase((purchase) => void take(purchase))
    billing.onReturn(() => waits.forEach((wait) => void comeBack(wait)))
    onResume(catchUpAgain)
    onPersonChange(changePerson)
    if (currentUserId() !== null) void catchUp()
  }

  /** The store is being opened: until it is known what was paid before, nothing can be bought. */
  async function prepare(): Promise<void> {
    start()
    forgetDecided()
    const late = setTimeout(() => setReady(false), 300)
    // Longer takes only what the server does not settle, and a tap says so.
    await catchUp(3_000)
    clearTimeout(late)
    setReady(true)
  }

  return { start, prepare, buy, catchUp }
}
