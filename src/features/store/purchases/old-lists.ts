import { bool, int, nullable, record, required, text, withDefault } from '#/core/record'
import { storedList } from '#/platform/preferences/stored-list'

import { productKey } from './progress'
import { newPurchase, type Purchase } from './purchase'

// Phones that have no list of purchases yet hold these three of earlier versions. Nothing writes them any more.

const receipts = storedList(
  'receipt_queue_v1',
  record('QueuedReceipt', {
    receipt: text,
    product: required(text, { key: 'productId' }),
    user: required(text, { key: 'user_id' }),
    currency: nullable(text, { key: 'client_observed_currency' }),
    isPending: withDefault(bool, false, { key: 'pending_intake' }),
    isRejected: withDefault(bool, false, { key: 'intake_rejected' }),
    isGranted: withDefault(bool, false, { key: 'analytics_pending' }),
  }),
)

/** For which the payment sheet was opened, without a result that the buyer has seen. */
const awaited = storedList(
  'awaited_candy',
  record('UnfinishedPurchase', { userId: text, product: text, since: int, isEventPromised: bool }),
)

/** The receipts whose candy the buyer has seen. */
const seen = storedList('seen_candy', text)

/** The purchases of an earlier version. Their receipts are sent at once: the server repeats what it has granted. */
export async function readOldLists(): Promise<readonly Purchase[]> {
  const [queued, sheets, shown] = await Promise.all([receipts.read(), awaited.read(), seen.read()])
  const open = sheets.map(({ userId, product, since, isEventPromised }) => {
    const sheet = { user: userId, product: productKey(product), since, isEventPromised }
    return newPurchase({ ...sheet, state: 'paying', isAwaited: true })
  })
  const known = queued.map(({ receipt, user, product: id, currency, isPending, isRejected, isGranted }) => {
    const product = productKey(id)
    const facts = { user, product, receipt, currency, sendAt: isRejected ? null : 0 }
    if (isGranted || shown.includes(receipt)) return newPurchase({ ...facts, state: 'granted' })
    const sheet = open.findLast((one) => one.user === user && one.product === product)
    return {
      ...(sheet ?? newPurchase({ ...facts, state: 'paid' })),
      ...facts,
      state: isPending ? 'pending' : 'paid',
    } as const
  })
  const unreported = shown.filter((receipt) => !queued.some((one) => one.receipt === receipt))
  return [
    ...open.filter(({ since }) => !known.some((one) => one.since === since)),
    ...known,
    // The store's next report fills in buyer and product.
    ...unreported.map((receipt) => newPurchase({ user: null, product: '', receipt, state: 'granted' })),
  ]
}
