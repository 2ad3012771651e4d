import { DAY, formatDateTime, now, parseDateTime } from '#/core/date-time'
import { sha256 } from '#/core/hex'
import type { JsonObject } from '#/core/json'
import { json, text, type Field } from '#/core/record'
import { storedList } from '#/platform/preferences/stored-list'

/** A receipt that the server has not settled yet. Phones hold such entries: their form is fixed. */
export interface QueuedReceipt {
  /** The same for the same receipt, however often it is written down. */
  readonly client_trace_id: string
  readonly receipt: string
  readonly productId: string
  readonly user_id: string
  readonly platform: string
  readonly environment: string
  readonly format: string
  readonly client_observed_currency?: string
  /** The store still waits for the money. */
  readonly pending_intake?: boolean
  /** How often sending it has failed. */
  readonly attempt: number
  readonly createdAt: string
  /** Milliseconds since 1970, on this phone's clock. */
  readonly nextAt: number
  /** The server wants to hear of it only when it is paid. */
  readonly intake_rejected?: boolean
  /** The candy is there; the report of the purchase could not be kept. */
  readonly analytics_pending?: boolean
}

type NewReceipt = Pick<QueuedReceipt, 'receipt' | 'productId' | 'user_id' | 'environment'> & {
  readonly client_observed_currency?: string | null
  readonly pending_intake?: boolean
}

const longestLife = 7 * DAY
const mostReceipts = 200
const longestWait = 128_000

/** What an older application has written is taken as it is, if it says what was paid and by whom. */
const entry: Field<QueuedReceipt> = {
  fromJson(value) {
    const written = json.fromJson(value)
    for (const name of ['client_trace_id', 'receipt', 'productId', 'user_id']) text.fromJson(written[name])
    return written as unknown as QueuedReceipt
  },
  toJson: (receipt) => receipt as unknown as JsonObject,
  equals: Object.is,
}

/** What the phone refuses to keep is sent all the same, and the store holds it too. */
const { read, change } = storedList('receipt_queue_v1', entry)

const timeOf = ({ createdAt }: QueuedReceipt): number | undefined => {
  try {
    return parseDateTime(createdAt).micros
  } catch {
    return undefined
  }
}

/** Without what is too old or too much. Who was given candy is to be reported, so those go last. */
function pruned(receipts: readonly QueuedReceipt[]): readonly QueuedReceipt[] {
  const oldest = now().micros - longestLife
  const kept = receipts.filter((one) => one.analytics_pending || (timeOf(one) ?? oldest) >= oldest)
  const byWorth = kept.toSorted(
    (one, other) =>
      Number(one.analytics_pending ?? false) - Number(other.analytics_pending ?? false) ||
      (timeOf(one) ?? 0) - (timeOf(other) ?? 0),
  )
  const surplus = new Set(byWorth.slice(0, Math.max(0, kept.length - mostReceipts)))
  const left = kept.filter((one) => !surplus.has(one))
  return left.length === receipts.length ? receipts : left
}

const traceIdOf = async (receipt: string): Promise<string> => `android-${await sha256(receipt)}`

/** Writes a receipt down before it is sent, so that nothing which happens meanwhile can lose it. */
export async function enqueueReceipt(receipt: NewReceipt): Promise<QueuedReceipt> {
  const { client_observed_currency, pending_intake, environment, ...owner } = receipt
  const facts = { ...owner, platform: 'android', environment, format: 'google_play' }
  const id = await traceIdOf(receipt.receipt)
  let written: QueuedReceipt = {
    client_trace_id: id,
    ...facts,
    ...(client_observed_currency && { client_observed_currency }),
    ...(pending_intake && { pending_intake }),
    attempt: 0,
    createdAt: formatDateTime(now()),
    nextAt: 0,
  }
  await change((receipts) => {
    const before = receipts.find(({ client_trace_id }) => client_trace_id === id)
    if (!before) return pruned([...receipts, written])
    const isPaidNow = before.pending_intake && !pending_intake
    const currency = before.client_observed_currency ?? client_observed_currency
    written = {
      ...before,
      ...(!pending_intake && { ...facts, pending_intake: false }),
      ...(currency && { client_observed_currency: currency }),
      ...(isPaidNow && { attempt: 0, nextAt: 0, intake_rejected: false }),
    }
    return receipts.map((one) => (one === before ? written : one))
  })
  return written
}

const changeOne = (id: string, next: (receipt: QueuedReceipt) => Partial<QueuedReceipt>) =>
  change((receipts) => receipts.map((one) => (one.client_trace_id === id ? { ...one, ...next(one) } : one)))

/** Sends it again later: after 4 seconds, then after twice as long each time. */
export const scheduleReceiptRetry = (id: string, isReportMissing = false) =>
  changeOne(id, ({ attempt }) => ({
    attempt: attempt + 1,
    nextAt: Date.now() + Math.min(2_000 * 2 ** (attempt + 1), longestWait),
    ...(isReportMissing && { analytics_pending: true }),
  }))

/** It rests until the store says that it is paid. */
export const holdUntilPaid = (id: string) => changeOne(id, () => ({ intake_rejected: true }))

export const removeReceipt = (id: string) =>
  change((receipts) => receipts.filter(({ client_trace_id }) => client_trace_id !== id))

export const findQueuedReceipt = async (receipt: string): Promise<QueuedReceipt | undefined> =>
  (await read()).find((one) => one.receipt === receipt)

/** Milliseconds until its time has come; after the clock was set back, none waits longer than it should. */
function delayOf({ nextAt }: QueuedReceipt): number {
  const rest = nextAt - Date.now()
  return rest > 0 && rest <= longestWait ? rest : 0
}

/** Those whose time has come, or that name none. */
export async function dueReceipts(): Promise<readonly QueuedReceipt[]> {
  await change(pruned)
  return (await read()).filter((receipt) => delayOf(receipt) === 0)
}

/** Milliseconds until the next of them is due. An order that is not paid yet waits for the store's word. */
export async function nextRetryIn(isMeant: (receipt: QueuedReceipt) => boolean): Promise<number | undefined> {
  const meant = (await read()).filter((receipt) => !receipt.pending_intake && isMeant(receipt))
  return meant.length > 0 ? Math.min(...meant.map(delayOf)) : undefined
}
