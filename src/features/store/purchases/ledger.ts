import { normalizeIso4217Currency } from '#/analytics/outbox/currency'
import { currentUserId } from '#/backend/session'
import type { StorePurchase } from '#/platform/billing'
import { storedList } from '#/platform/preferences/stored-list'

import { cachedStoreProduct } from '../products/store-products'
import { readOldLists } from './old-lists'
import { isWithin, productKey, WEEK } from './progress'
import { newPurchase, Purchase, stateAfter } from './purchase'

/** All purchases of this phone, of every user, the oldest first. */
const { read, change } = storedList('purchases', Purchase, readOldLists)
export const readPurchases = read

/** Keeps a purchase for a week, and longer while its receipt or its analytics report has to be sent. */
const isKept = ({ state, sendAt, since }: Purchase) =>
  isWithin(WEEK, since) || (state !== 'paying' && state !== 'pending' && sendAt !== null)

export const addPurchase = (purchase: Purchase) => change((purchases) => [...purchases, purchase])

/** The record of a purchase that the store reports: known by its receipt, else the latest payment sheet, else new. */
const findRecord = (purchases: readonly Purchase[], { receipt, productId, owner }: StorePurchase): Purchase =>
  purchases.find((one) => one.receipt === receipt) ??
  purchases.findLast(
    ({ state, product, user }) =>
      state === 'paying' && product === productKey(productId) && (owner === undefined || owner === user),
  ) ??
  newPurchase({ user: null, product: productKey(productId), state: 'paying' })

function withReport(purchases: readonly Purchase[], report: StorePurchase): readonly Purchase[] {
  const { receipt, productId, owner, orderId } = report
  const before = findRecord(purchases, report)
  const state = stateAfter(report.state, before)
  const after: Purchase = {
    ...before,
    user: owner ?? before.user ?? currentUserId(),
    product: productKey(productId),
    receipt,
    orderId: orderId ?? before.orderId,
    state,
    currency: before.currency ?? normalizeIso4217Currency(cachedStoreProduct(productId)?.currencyCode),
    // A rejected receipt is sent again as long as the store lists it.
    ...((state !== before.state || state === 'refused') && { sendAt: 0, failedRequests: 0 }),
  }
  return purchases.includes(before) ? purchases.map((one) => (one === before ? after : one)) : [...purchases, after]
}

/** Records what the store reports, all of it before anything else looks at the purchases. Returns all purchases. */
export const recordReports = (reports: readonly StorePurchase[]): Promise<readonly Purchase[]> =>
  change((purchases) => reports.reduce(withReport, purchases.filter(isKept)))

/** Whether a purchase is still as the caller has read it: anything else means that another event was faster. */
const isUnchanged = (now: Purchase, { since, receipt, state, isAwaited }: Purchase) =>
  now.since === since && now.receipt === receipt && now.state === state && now.isAwaited === isAwaited

/** Once candy is granted, earlier unfinished attempts for the product are deleted. */
const isEndedBy = (earlier: Purchase, { state, user, product }: Purchase) =>
  state === 'granted' &&
  (earlier.state === 'paying' || earlier.state === 'pending') &&
  earlier.user === user &&
  earlier.product === product

/** Changes a purchase, or deletes it without `values`. Returns undefined, and does nothing, if another event was faster. */
export async function changePurchase(before: Purchase, values?: Partial<Purchase>): Promise<Purchase | undefined> {
  let changed: Purchase | undefined
  await change((purchases) => {
    const index = purchases.findIndex((one) => isUnchanged(one, before))
    if (index < 0) return purchases
    const after = { ...purchases[index]!, ...values }
    changed = after
    const earlier = purchases.slice(0, index).filter((one) => !isEndedBy(one, after))
    return [...earlier, ...(values ? [after] : []), ...purchases.slice(index + 1)]
  })
  return changed
}
