import { currentUserId, onSessionChange } from '#/backend/session'
import { logger } from '#/core/logger'
import type { StoreProduct, StorePurchase } from '#/platform/billing'
import { onResume } from '#/platform/runtime'

import { catchUp } from './catch-up'
import { isGranted, type PurchaseOutcome } from './outcome'
import { lookForPurchase, openPayment } from './payment'
import { canonicalProductKey, PATIENCE, phaseOf, setPhase, setReady } from './progress'
import type { SettlingServices } from './settle-purchase'
import { purchaseSettling } from './settling'
import { leaveTrace, removeTraces } from './traces'
import { waitFor, type Wait } from './wait'

export interface PurchaseServices extends SettlingServices {
  /** Tells what became of a purchase that nobody waits for. */
  readonly tell: (outcome: PurchaseOutcome) => void
}

/** How long a product rests at most while its payment is open, and the catching up on return. */
const REST = 300_000

/** By the difference alone: with the clock set back three hours nothing takes three hours. */
const isRecent = (time: number | undefined) => time !== undefined && Math.abs(Date.now() - time) < REST

/** Money may still be on its way, or candy. */
const isOpen = (outcome: PurchaseOutcome) =>
  outcome === 'pending' || outcome === 'unsettled' || outcome === 'unheard' || outcome === 'away'

/**
 * The one owner of every purchase, from the tap to its end. Nobody else opens the payment sheet, sends a receipt or
 * completes a purchase. It needs no screen: whoever leaves the store or the application loses nothing.
 */
export function purchaseOwner(services: PurchaseServices) {
  const { billing, tell } = services
  const waits = new Map<string, Wait>()
  const rests = new Map<string, number>()
  /** Since the store was opened, it was known once that everything paid has become candy. */
  let isProven = false
  let caughtUpAt: number | undefined

  const settling = purchaseSettling(services, (purchase, userId, outcome, isNews) => {
    const key = canonicalProductKey(purchase.productId)
    if (isGranted(outcome) || outcome === 'refused') {
      rests.delete(key)
      removeTraces(key, userId)
    }
    const wait = waits.get(key)
    const before = wait?.known.get(purchase.receipt)
    // Candy that had not come before is the answer at any time: nobody pays twice for one. Whatever else becomes of an
    // older purchase says nothing of the one that is waited for.
    const isAnswer = isGranted(outcome) ? before !== 'granted' : wait?.step === 'paid' && !before
    if (wait?.userId === userId && isAnswer) wait.end(outcome)
    else if (isNews && isGranted(outcome)) tell(outcome)
  })

  async function catchUpInTime() {
    caughtUpAt = Date.now()
    const late = new Promise<undefined>((resolve) => setTimeout(resolve, PATIENCE))
    const caughtUp = await Promise.race([catchUp(billing, settling), late])
    isProven ||= caughtUp?.isSettled === true
    return caughtUp
  }

  /** The store tells of a purchase, by itself or because it was asked after the sheet. */
  function take(purchase: StorePurchase): Promise<PurchaseOutcome | undefined> {
    const key = canonicalProductKey(purchase.productId)
    const wait = waits.get(key)
    const isTheirs = wait && (purchase.owner ?? wait.userId) === wait.userId && !wait.known.has(purchase.receipt)
    if (isTheirs && (wait.step === 'sheetOpen' || wait.step === 'back')) {
      if (purchase.state === 'pending') wait.end('pending')
      else {
        wait.step = 'paid'
        setPhase(key, 'settling')
      }
    }
    return settling.settle(purchase, true).outcome
  }

  const till = { billing, take }

  /** Nobody pays for what they have paid before: the sheet opens only when earlier purchases are settled. */
  async function pay(product: StoreProduct, wait: Wait): Promise<void> {
    const caughtUp = await catchUpInTime()
    if (wait.step === 'over') return
    const held = caughtUp?.held.find(({ productId }) => canonicalProductKey(productId) === wait.product)
    if (held) wait.end(settling.known.get(held.receipt) === 'granted' ? 'heldUntilRestart' : 'held')
    else if (!caughtUp || !isProven) wait.end('notReady')
    else await openPayment(product, wait, till)
  }

  /** Sells a product to whoever is signed in, once `confirm` has answered true. It never fails. */
  async function buy(product: StoreProduct, confirm: () => Promise<boolean>): Promise<PurchaseOutcome> {
    const userId = currentUserId()
    const key = canonicalProductKey(product.id)
    if (userId === null) return 'cancelled'
    if (phaseOf(key)) return 'busy'
    if (isRecent(rests.get(key))) return 'unsettled'
    setPhase(key, 'asked')
    leaveTrace('tapped', key, userId)
    let outcome: PurchaseOutcome = 'cancelled'
    try {
      if (!(await confirm()) || currentUserId() !== userId) return outcome
      setPhase(key, 'paying')
      outcome = await waitFor({ userId, product: key, known: settling.known }, (wait) => {
        waits.set(key, wait)
        pay(product, wait).catch((error: unknown) => {
          logger.error('A purchase failed', error)
          wait.end('failed')
        })
      })
      if (outcome === 'pending' || outcome === 'unsettled') rests.set(key, Date.now())
      return outcome
    } finally {
      if (!isOpen(outcome)) removeTraces(key, userId)
      waits.delete(key)
      setPhase(key)
    }
  }

  /** From now on purchases are taken care of, whoever is signed in. */
  function start(): void {
    billing.onPurchase((purchase) => void take(purchase))
    billing.onReturn(() => {
      for (const wait of waits.values()) if (wait.step === 'sheetOpen') void lookForPurchase(wait, till)
    })
    onResume(() => {
      if (!isRecent(caughtUpAt)) void catchUpInTime()
    })
    let present: string | null | undefined
    onSessionChange((session) => {
      const userId = session?.user.id ?? null
      if (userId === present) return
      present = userId
      isProven = false
      rests.clear()
      // What is on its way may still arrive, and is theirs.
      for (const wait of waits.values()) wait.end('cancelled')
      if (userId) void catchUpInTime()
    })
  }

  /** The store is being opened: while it takes long to settle earlier purchases, nothing can be bought. */
  async function prepare(): Promise<void> {
    isProven = false
    const late = setTimeout(() => setReady(false), 300)
    await catchUpInTime()
    clearTimeout(late)
    setReady(true)
  }

  return { start, prepare, buy }
}
