import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { pause } from '#/core/pause'
import type { Billing, StorePurchase } from '#/platform/billing'

import { awaitedBy } from './awaited-candy'
import { isRecent, PATIENCE, REST } from './progress'
import { isOwn, type purchaseSettling } from './settling'
import { dueReceipts, nextDue, type WrittenReceipt } from './written-receipts'

/** So that nothing is tried again and again without a breath. */
const SHORTEST_WAIT = 4_000
/** The store may list a payment only some seconds after its sheet has closed. */
const LOOK_AGAIN = 8_000

type Settling = ReturnType<typeof purchaseSettling>

const asPurchase = ({ receipt, productId, user_id, pending_intake }: WrittenReceipt): StorePurchase => ({
  receipt,
  productId,
  owner: user_id,
  state: pending_intake ? 'pending' : 'paid',
})

/** Nobody waits for what somebody else has paid, or nobody yet. */
const isPaidHere = (purchase: StorePurchase) => purchase.state === 'paid' && isOwn(purchase)

/**
 * Settles what the store holds and what is written down, one by one. Answers whether all that this person has paid is
 * decided now.
 */
async function settleAll(billing: Billing, { settle }: Settling): Promise<boolean> {
  let isDecided = true
  const held = await billing.held().catch((error: unknown) => {
    logger.warning('The store did not tell what it holds', error)
    isDecided = false
    return []
  })
  for (const purchase of held) {
    const { outcome, end } = settle(purchase)
    if (!isPaidHere(purchase)) continue
    await end
    if ((await outcome) === 'unsettled') isDecided = false
  }
  const isHeld = new Set(held.map(({ receipt }) => receipt))
  for (const purchase of (await dueReceipts()).map(asPurchase)) {
    if (isHeld.has(purchase.receipt)) continue
    const { end } = settle(purchase)
    if (isPaidHere(purchase)) await end
  }
  return isDecided
}

/** Sees to it that what was paid becomes candy, whatever was cut off, and knows whether it has. */
export function catchingUp(billing: Billing, settling: Settling) {
  let isAllDecided = false
  let lastTime: number | undefined
  let alarm: ReturnType<typeof setTimeout> | undefined

  /** Milliseconds until the server is asked again for the candy of whoever is here; nothing when it owes them none. */
  function nextOwn(): Promise<number | undefined> {
    const userId = currentUserId()
    return nextDue((one) => one.user_id === userId && !settling.isRefused(one.receipt))
  }

  /** Nobody need ask for their candy themselves: the server gets its receipt when it is due, else the store is asked. */
  async function setAlarm(): Promise<void> {
    const due = await nextOwn()
    const awaited = (await awaitedBy(currentUserId())).findLast(({ told }) => told !== 'pending')
    const wait = due ?? (awaited && (isRecent(awaited.since) ? LOOK_AGAIN : REST))
    clearTimeout(alarm)
    if (wait !== undefined) alarm = setTimeout(() => void catchUp(), Math.max(wait, SHORTEST_WAIT))
  }

  /** Longer than a moment takes only what the server does not settle. */
  async function catchUp(patience = PATIENCE): Promise<void> {
    lastTime = Date.now()
    const userId = currentUserId()
    const work = settleAll(billing, settling).then((isDecided) => {
      if (userId === currentUserId()) isAllDecided ||= isDecided
      void setAlarm()
    })
    await Promise.race([work, pause(patience)])
  }

  return {
    catchUp,
    /** For whoever comes back to the application, perhaps every other minute. */
    catchUpAgain: () => void (isRecent(lastTime) || catchUp()),
    setAlarm,
    /** Whether it was known once that nothing paid by whoever is here still waits for its candy. */
    isAllDecided: () => isAllDecided,
    /** For somebody else, and for a store that is opened anew. */
    forgetDecided: () => void (isAllDecided = false),
    isCrediting: async () => (await nextOwn()) !== undefined,
  }
}
