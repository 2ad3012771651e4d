import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { pause } from '#/core/pause'
import type { Billing, StorePurchase } from '#/platform/billing'

import { isRecent, PATIENCE } from './progress'
import { isOwn, type purchaseSettling } from './settling'
import { dueReceipts, nextDue, type WrittenReceipt } from './written-receipts'

/** So that nothing is tried again and again without a breath. */
const SHORTEST_WAIT = 4_000

type Settling = ReturnType<typeof purchaseSettling>

const asPurchase = ({ receipt, productId, user_id, pending_intake }: WrittenReceipt): StorePurchase => ({
  receipt,
  productId,
  owner: user_id,
  state: pending_intake ? 'pending' : 'paid',
})

interface CaughtUp {
  /** What the store holds after that. */
  readonly held: readonly StorePurchase[]
  /** What became of all that this person has paid: "unknown" when the store did not tell what it holds. */
  readonly standing: 'settled' | 'open' | 'unknown'
}

/** Settles what the store holds and what is written down, one by one and without a word to the person. */
async function settleAll(billing: Billing, { settle, isFinished }: Settling): Promise<CaughtUp> {
  let standing: CaughtUp['standing'] = 'settled'
  const held = await billing.held().catch((error: unknown) => {
    logger.warning('The store did not tell what it holds', error)
    standing = 'unknown'
    return []
  })
  for (const purchase of held) {
    const { outcome, end } = settle(purchase)
    await end
    if ((await outcome) === 'unsettled' && isOwn(purchase)) standing = 'open'
  }
  const isHeld = new Set(held.map(({ receipt }) => receipt))
  for (const written of await dueReceipts()) {
    if (!isHeld.has(written.receipt)) await settle(asPurchase(written)).end
  }
  return { held: held.filter(({ receipt }) => !isFinished(receipt)), standing }
}

/** Sees to it that what was paid becomes candy, whatever was cut off, and knows whether it has. */
export function catchingUp(billing: Billing, settling: Settling) {
  let isProven = false
  let lastTime: number | undefined
  let alarm: ReturnType<typeof setTimeout> | undefined

  /** Sends what the server has not settled as soon as it is due, whatever the person does meanwhile. */
  async function setAlarm(): Promise<void> {
    const wait = await nextDue(
      ({ user_id, receipt }) => user_id === currentUserId() && settling.known.get(receipt) !== 'refused',
    )
    clearTimeout(alarm)
    if (wait !== undefined) alarm = setTimeout(() => void catchUp(), Math.max(wait, SHORTEST_WAIT))
  }

  /** Answers nothing when it takes too long, which only payments do that the server does not settle. */
  async function catchUp(patience = PATIENCE): Promise<CaughtUp | void> {
    lastTime = Date.now()
    const userId = currentUserId()
    const work = settleAll(billing, settling).then((caughtUp) => {
      if (userId === currentUserId()) isProven ||= caughtUp.standing === 'settled'
      void setAlarm()
      return caughtUp
    })
    return Promise.race([work, pause(patience)])
  }

  return {
    catchUp,
    /** For whoever comes back to the application, perhaps every other minute. */
    catchUpAgain: () => void (isRecent(lastTime) || catchUp()),
    setAlarm,
    /** Since `proveAnew` it was known once that everything paid has become candy. */
    isProven: () => isProven,
    proveAnew: () => void (isProven = false),
  }
}
