import { logger } from '#/core/logger'
import { pause } from '#/core/pause'
import type { StorePurchase } from '#/platform/billing'
import { hasConnection } from '#/platform/connectivity'

import { awaitedCandy, type AwaitedCandy } from './awaited-candy'
import type { catchingUp } from './catch-up'
import type { PurchaseOutcome } from './outcome'
import { isRecent } from './progress'
import { isCandySeen } from './seen-candy'
import { isOwn, type purchaseSettling } from './settling'

/** How long somebody waits for what was paid before. */
const SHORT_PATIENCE = 5_000

interface Till extends ReturnType<typeof purchaseSettling>, ReturnType<typeof catchingUp> {
  /** Settles a purchase and has whoever waits hear of it. */
  readonly take: (purchase: StorePurchase) => Promise<PurchaseOutcome | undefined>
}

/** The store sells nothing of which it still holds a purchase. */
async function obstacleIn(purchase: StorePurchase, { settle, take }: Till) {
  // Who likes the candy that has just come may tap again before the store has let go of the first purchase.
  if (await isCandySeen(purchase.receipt)) return (await settle(purchase).end) ? undefined : 'heldUntilRestart'
  if (!isOwn(purchase)) return 'held'
  return (await Promise.race([take(purchase), pause(SHORT_PATIENCE)])) ?? 'unsettled'
}

/** Why somebody does not pay now. What was paid before becomes candy first: nobody pays twice for one. */
export async function findObstacle(
  { userId, product }: Pick<AwaitedCandy, 'userId' | 'product'>,
  till: Till,
): Promise<PurchaseOutcome | undefined> {
  const awaited = await awaitedCandy(userId, product)
  const told = isRecent(awaited?.since) ? awaited?.told : undefined
  if (told === 'unsettled') return told
  if (!(await hasConnection())) return 'offline'
  try {
    const held = await till.heldOf(product)
    const obstacle = held && (await obstacleIn(held, till))
    if (obstacle) return obstacle
  } catch (error) {
    logger.warning('The store did not tell what it holds', error)
    return told ? 'unheard' : 'notReady'
  }
  if (!till.isAllDecided()) await till.catchUp(SHORT_PATIENCE)
  if (till.isAllDecided()) return undefined
  return (await till.isCrediting()) ? 'crediting' : 'notReady'
}
