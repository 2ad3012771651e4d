import { A_DAY } from '#/core/date-time'
import { bool, int, record, text, type RecordOf } from '#/core/record'
import { storedList } from '#/platform/preferences/stored-list'

import { OpenOutcome } from './outcome'

/** Somebody to whom the payment sheet was opened, until they have heard what became of it. */
const AwaitedCandy = record('AwaitedCandy', {
  userId: text,
  /** By `canonicalProductKey`. */
  product: text,
  /** Milliseconds since 1970, on this phone's clock. */
  since: int,
  told: OpenOutcome,
  isEventPromised: bool,
})
export type AwaitedCandy = RecordOf<typeof AwaitedCandy>

const { read, change } = storedList('awaited_candy', AwaitedCandy)

/** In milliseconds; by then the store has paid back what did not become candy. */
const LONGEST_WAIT = (7 * A_DAY) / 1_000
const isAlive = ({ since }: AwaitedCandy) => Math.abs(Date.now() - since) < LONGEST_WAIT

/** What somebody waits for. */
export const awaitedBy = async (userId: string | null): Promise<readonly AwaitedCandy[]> =>
  (await read()).filter((one) => one.userId === userId && isAlive(one))

/** The latest of them for one product. */
export const awaitedCandy = async (userId: string, product: string): Promise<AwaitedCandy | undefined> =>
  (await awaitedBy(userId)).findLast((one) => one.product === product)

export const beginWaiting = (awaited: AwaitedCandy) => change((list) => [...list.filter(isAlive), awaited])

/** What they hear until then. */
export const noteTold = ({ userId, since }: AwaitedCandy, told: OpenOutcome) =>
  change((list) => list.map((one) => (one.userId === userId && one.since === since ? { ...one, told } : one)))

/** They have heard the end of this payment, or of all for the product. */
export const endWaiting = (userId: string, product: string, since?: number) =>
  change((list) =>
    list.filter((one) => one.userId !== userId || one.product !== product || (since ?? one.since) !== one.since),
  )
