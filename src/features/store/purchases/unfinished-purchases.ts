import { DAY } from '#/core/date-time'
import { bool, int, record, text, type RecordOf } from '#/core/record'
import { storedList } from '#/platform/preferences/stored-list'

import { UnresolvedOutcome } from './outcome'

/** Somebody to whom the payment sheet was opened, until they have heard what became of it. */
const UnfinishedPurchase = record('UnfinishedPurchase', {
  userId: text,
  /** By `canonicalProductKey`. */
  product: text,
  /** Milliseconds since 1970, on this phone's clock. */
  since: int,
  told: UnresolvedOutcome,
  isEventPromised: bool,
})
export type UnfinishedPurchase = RecordOf<typeof UnfinishedPurchase>

const { read, change } = storedList('awaited_candy', UnfinishedPurchase)

/** In milliseconds; by then the store has paid back what did not become candy. */
const MAX_AGE = (7 * DAY) / 1_000
const isAlive = ({ since }: UnfinishedPurchase) => Math.abs(Date.now() - since) < MAX_AGE

/** What somebody waits for. */
export const unfinishedPurchases = async (userId: string | null): Promise<readonly UnfinishedPurchase[]> =>
  (await read()).filter((one) => one.userId === userId && isAlive(one))

/** The latest of them for one product. */
export const findUnfinishedPurchase = async (
  userId: string,
  product: string,
): Promise<UnfinishedPurchase | undefined> =>
  (await unfinishedPurchases(userId)).findLast((one) => one.product === product)

export const addUnfinishedPurchase = (awaited: UnfinishedPurchase) =>
  change((list) => [...list.filter(isAlive), awaited])

/** What they hear until then. */
export const saveShownOutcome = ({ userId, since }: UnfinishedPurchase, told: UnresolvedOutcome) =>
  change((list) => list.map((one) => (one.userId === userId && one.since === since ? { ...one, told } : one)))

/** They have heard the end of this payment, or of all for the product. */
export const removeUnfinishedPurchase = (userId: string, product: string, since?: number) =>
  change((list) =>
    list.filter((one) => one.userId !== userId || one.product !== product || (since ?? one.since) !== one.since),
  )
