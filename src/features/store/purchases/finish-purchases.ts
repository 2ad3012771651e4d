import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { pause } from '#/core/pause'
import type { StorePurchase } from '#/platform/billing'

import { delayOf, grantCandy, isDue, type GrantServices } from './grant-candy'
import { readPurchases, recordReports } from './ledger'
import { FIVE_MINUTES, isWithin, WEEK } from './progress'
import type { Purchase } from './purchase'

const MIN_RETRY_DELAY = 4_000
/** The store may list a payment only some seconds after its sheet has closed. */
const STORE_RECHECK_DELAY = 8_000

/** Milliseconds until something is to be done for a purchase, or undefined if it waits for the store or its buyer. */
function retryDelay(purchase: Purchase): number | undefined {
  const { state, user, since } = purchase
  if (user !== currentUserId() || !isWithin(WEEK, since)) return undefined
  if (state === 'paying') return isWithin(FIVE_MINUTES, since) ? STORE_RECHECK_DELAY : FIVE_MINUTES
  return state === 'pending' ? undefined : delayOf(purchase)
}

/** Finishes what was paid, whatever has interrupted it. */
export function createFinisher(services: GrantServices) {
  /** By `runKey`. */
  const runs = new Map<string, Promise<void>>()
  let retryTimer: ReturnType<typeof setTimeout> | undefined
  let lastCheck: number | undefined

  /** An order and its payment have the same receipt, but the payment does not wait for what the server says of the order. */
  const runKey = ({ receipt, state }: Purchase) => `${receipt} ${state === 'pending'}`
  /** Resolves when the running work for a purchase is done. */
  const runOf = (purchase: Purchase) => runs.get(runKey(purchase))

  async function scheduleRetry(): Promise<void> {
    const waiting = (await readPurchases()).filter((purchase) => !runOf(purchase))
    const delays = waiting.map(retryDelay).filter((delay) => delay !== undefined)
    clearTimeout(retryTimer)
    if (delays.length > 0)
      retryTimer = setTimeout(() => void checkStore(), Math.max(Math.min(...delays), MIN_RETRY_DELAY))
  }

  function run(purchase: Purchase): void {
    if (runOf(purchase)) return
    const work = grantCandy(purchase, services)
      .catch((error: unknown) => logger.error('A purchase could not be finished', error))
      .finally(() => {
        runs.delete(runKey(purchase))
        void scheduleRetry()
      })
    runs.set(runKey(purchase), work)
  }

  /** Records what the store reports, and starts everything that is due. */
  async function handleReports(reports: readonly StorePurchase[]): Promise<void> {
    const isReported = new Set(reports.map(({ receipt }) => receipt))
    for (const purchase of await recordReports(reports)) {
      const isUnconsumed = purchase.state === 'granted' && isReported.has(purchase.receipt!)
      if (isUnconsumed || isDue(purchase)) run(purchase)
    }
    await scheduleRetry()
  }

  /** Resolves to the receipts that the store lists, or to undefined if it cannot be asked. */
  async function checkStore(): Promise<ReadonlySet<string | null> | undefined> {
    lastCheck = Date.now()
    const listed = await services.billing.unconsumedPurchases().catch((error: unknown) => {
      logger.warning('The store did not list its purchases', error)
      return undefined
    })
    await handleReports(listed ?? [])
    return listed && new Set(listed.map(({ receipt }) => receipt))
  }

  /** Resolves when everything is finished that can be, or after the timeout. */
  async function reconcile(timeout: number): Promise<void> {
    const work = checkStore().then(() => Promise.all(runs.values()))
    await Promise.race([work, pause(timeout)])
  }

  /** For a user who returns to the app, perhaps every other minute. */
  function reconcileIfDue(): void {
    if (lastCheck === undefined || !isWithin(FIVE_MINUTES, lastCheck)) void checkStore()
  }

  return { handleReports, checkStore, reconcile, reconcileIfDue, runOf, scheduleRetry }
}
