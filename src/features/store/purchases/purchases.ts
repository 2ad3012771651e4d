import { currentUserId, onPersonChange } from '#/backend/session'
import { logger } from '#/core/logger'
import { pause } from '#/core/pause'
import type { StoreProduct, StorePurchase } from '#/platform/billing'
import { onResume } from '#/platform/runtime'

import { catchingUp } from './catch-up'
import { isBeingCredited, obstacleIn } from './held-purchase'
import { isGranted, isOver, type PurchaseOutcome } from './outcome'
import { lookForPurchase, openPayment } from './payment'
import { canonicalProductKey, isRecent, PATIENCE, phaseOf, setPhase, setReady } from './progress'
import type { SettlingServices } from './settle-purchase'
import { purchaseSettling } from './settling'
import { leaveTrace, removeTraces } from './traces'
import { waitFor, type Wait } from './wait'

interface PurchaseServices extends SettlingServices {
  /** Tells what became of a purchase that nobody waits for. */
  readonly tell: (outcome: PurchaseOutcome) => void
}

/** How long the cover stays after the sheet has closed; mostly the candy is there by then. */
const COVERED = 10_000
/** How long somebody waits for the catching up when nothing was open a moment ago. */
const SHORT_PATIENCE = 5_000

const isOf = (key: string) => (purchase: StorePurchase) => canonicalProductKey(purchase.productId) === key

/**
 * The one owner of every purchase, from the tap to its end. Nobody else opens the payment sheet, sends a receipt or
 * completes a purchase. It needs no screen: whoever leaves the store or the application loses nothing.
 */
export function purchaseOwner(services: PurchaseServices) {
  const { billing, tell } = services
  const waits = new Map<string, Wait>()
  /** Products whose payment is open, or may be, with what their buyer was told. */
  const openPayments = new Map<string, { readonly since: number; readonly outcome: PurchaseOutcome }>()
  let isStarted = false

  const settling = purchaseSettling(services, (purchase, userId, { outcome, isDisappointment }, isNews) => {
    const key = canonicalProductKey(purchase.productId)
    // Whoever was told to wait for their candy hears what became of it.
    const isPromised = openPayments.has(key)
    const isDecided = isGranted(outcome) || outcome === 'refused'
    if (isDecided) {
      openPayments.delete(key)
      removeTraces(key, userId)
    }
    const isHere = currentUserId() === userId
    const wait = waits.get(key)
    const before = wait?.known.get(purchase.receipt)
    // Candy that had not come before is the answer at any time: nobody pays twice for one. Whatever else becomes of an
    // older purchase says nothing of the one that is waited for.
    const isAnswer = isGranted(outcome) ? before !== 'granted' : wait?.step === 'paid' && !before
    if (wait?.userId === userId && isAnswer) wait.end(isHere || outcome === 'refused' ? outcome : 'signedOut')
    else if (isHere && isDecided && (isPromised || (isGranted(outcome) ? isNews : isDisappointment))) tell(outcome)
  })

  const { catchUp, catchUpAgain, setAlarm, isProven, proveAnew } = catchingUp(billing, settling)

  /** When it takes long to hear what became of a payment, only its product waits, and not the person. */
  async function uncoverLater(wait: Wait): Promise<void> {
    await pause(COVERED)
    if (wait.step !== 'over') setPhase(wait.product, 'settling')
  }

  /** The store tells of a purchase, by itself or because it was asked after the sheet. */
  function take(purchase: StorePurchase): Promise<PurchaseOutcome | undefined> {
    const key = canonicalProductKey(purchase.productId)
    const wait = waits.get(key)
    const isTheirs = wait && (purchase.owner ?? wait.userId) === wait.userId && !wait.known.has(purchase.receipt)
    if (isTheirs && (wait.step === 'sheetOpen' || wait.step === 'back')) {
      if (purchase.state === 'pending') wait.end('pending')
      else if (currentUserId() === null) wait.end('signedOut')
      else {
        wait.step = 'paid'
        void uncoverLater(wait)
      }
    }
    const { outcome, end } = settling.settle(purchase, true)
    void end.then(setAlarm)
    return outcome
  }

  const till = { billing, take }

  /** What the person has to know before they confirm anything. */
  async function findObstacle(key: string): Promise<PurchaseOutcome | undefined> {
    const told = openPayments.get(key)
    // Where the store has said nothing, there may be nothing to wait for.
    const toldBefore = isRecent(told?.since) && told?.outcome !== 'unheard' ? told?.outcome : undefined
    const list = await billing.held().catch(() => undefined)
    if (!list) return toldBefore ?? (isProven() ? undefined : 'notReady')
    // Who likes the candy that has just come may tap again before the store has let go of the first purchase.
    await Promise.all(list.filter(isOf(key)).map(({ receipt }) => settling.whileCompleted(receipt)))
    const held = list.filter(({ receipt }) => !settling.isFinished(receipt))
    const before = held.find(isOf(key))
    // Such an order was paid or called off meanwhile.
    const isOrderOver = toldBefore === 'pending' && before?.state !== 'pending'
    const reason = (before && obstacleIn(before, settling.known)) ?? (isOrderOver ? undefined : toldBefore)
    if (reason || isProven()) return reason
    return held.some((one) => isBeingCredited(one, settling.known)) ? 'crediting' : undefined
  }

  /** Nobody pays for what they have paid before: the sheet opens only when earlier purchases are settled. */
  async function pay(product: StoreProduct, wait: Wait): Promise<void> {
    // A payment for another pack, made since then, may take the server as long as it likes.
    const caughtUp = await catchUp(isProven() ? SHORT_PATIENCE : PATIENCE)
    const list = caughtUp?.held ?? (await billing.held())
    if (wait.step === 'over') return
    const held = list.find(isOf(wait.product))
    if (held) wait.end(obstacleIn(held, settling.known) ?? 'crediting')
    else if (isProven()) await openPayment(product, wait, till)
    else wait.end(caughtUp?.standing === 'unknown' ? 'notReady' : 'crediting')
  }

  /** Sells a product to whoever is signed in, once `confirm` has answered true. It never fails. */
  async function buy(product: StoreProduct, confirm: () => Promise<boolean>): Promise<PurchaseOutcome> {
    const userId = currentUserId()
    const key = canonicalProductKey(product.id)
    if (userId === null) return 'cancelled'
    if (phaseOf(key)) return 'busy'
    setPhase(key, 'asked')
    let outcome: PurchaseOutcome = 'cancelled'
    try {
      const obstacle = await findObstacle(key)
      if (obstacle) {
        void catchUp()
        return (outcome = obstacle)
      }
      leaveTrace('tapped', key, userId)
      if (!(await confirm()) || currentUserId() !== userId) return outcome
      setPhase(key, 'paying')
      outcome = await waitFor({ userId, product: key, known: settling.known }, (wait) => {
        waits.set(key, wait)
        pay(product, wait).catch((error: unknown) => {
          logger.error('A purchase failed', error)
          wait.end('failed')
        })
      })
      if (!isOver(outcome)) openPayments.set(key, { since: Date.now(), outcome })
      return outcome
    } finally {
      if (isOver(outcome)) removeTraces(key, userId)
      waits.delete(key)
      setPhase(key)
    }
  }

  /** Somebody else is here, or nobody. */
  function changePerson(userId: string | null): void {
    proveAnew()
    openPayments.clear()
    for (const wait of waits.values()) {
      // Whoever was signed out while they paid still hears where their candy is.
      const isStillTold = userId === null ? wait.step !== 'catchingUp' : userId === wait.userId
      if (!isStillTold) wait.end('cancelled')
    }
    if (userId !== null) void catchUp()
  }

  /** From now on purchases are taken care of, whoever is signed in. */
  function start(): void {
    if (isStarted) return
    isStarted = true
    billing.onPurchase((purchase) => void take(purchase))
    billing.onReturn(() => {
      for (const wait of waits.values()) {
        if (wait.step !== 'sheetOpen') continue
        void lookForPurchase(wait, till)
        void uncoverLater(wait)
      }
    })
    onResume(catchUpAgain)
    onPersonChange(changePerson)
    if (currentUserId() !== null) void catchUp()
  }

  /** The store is being opened: until it is known what was paid before, nothing can be bought. */
  async function prepare(): Promise<void> {
    start()
    proveAnew()
    const late = setTimeout(() => setReady(false), 300)
    // Longer takes only what the server does not settle, and a tap says so.
    await catchUp(3_000)
    clearTimeout(late)
    setReady(true)
  }

  return { start, prepare, buy, catchUp }
}
