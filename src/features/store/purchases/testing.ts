import { vi } from 'vitest'

import { rpc, queryClient } from '#/backend'
import { signOut } from '#/backend/session'
import { openTestBackend } from '#/backend/testing'
import { walletSummaryProvider } from '#/features/wallet'
import { WalletSummaryModel } from '#/models/wallet-summary'
import { billing, type StorePurchase } from '#/platform/billing'

import { users } from '../../../../local-backend/seed/users'
import type { GrantServices } from './grant-candy'
import { readPurchases } from './ledger'
import { paymentEnvironment } from './payment-environment'
import { purchaseProgressProvider } from './progress'
import type { PurchaseResult } from './purchase'
import { createPurchases } from './purchases'

type Send = () => Promise<Response>
export type Network = (send: Send, body: Record<string, unknown>) => Promise<Response> | Response

export const pass: Network = (send) => send()
export const lose = () => Promise.reject(new TypeError('fetch failed'))
export const never = () => new Promise<never>(() => {})

/** What happens around the app, and what the buyer has seen. */
export const phone = {
  /** What the user does on the payment sheet. */
  onSheet: (): unknown => 'paid',
  /** What the network does to a receipt; `send` lets it reach the server. */
  network: pass,
  /** The results that were shown without a tap that waited for them. */
  shown: [] as PurchaseResult[],
  /** How often the user was asked to confirm a purchase, and saw the payment sheet. */
  confirmations: 0,
  sheets: 0,
}
vi.doMock('#/app/simulators/payment', () => ({ showPaymentSheet: () => (phone.sheets++, phone.onSheet()) }))

export const { world } = await openTestBackend()

/** Requests that will get a response, and all that were ever started. */
let pendingRequests = 0
let startedRequests = 0
function counted<Result>(work: Promise<Result>): Promise<Result> {
  pendingRequests++
  startedRequests++
  return work.finally(() => pendingRequests--)
}

/** Resolves when the app waits for nothing but time. */
async function idle(): Promise<void> {
  let started: number
  do {
    started = startedRequests
    await vi.dynamicImportSettled()
    for (let turn = 0; turn < 20; turn++) await new Promise(setImmediate)
  } while (pendingRequests > 0 || startedRequests > started)
}

/** Also waits for the body: while a request is pending, time must not pass. */
async function withBody(response: Response): Promise<Response> {
  const body = await response.arrayBuffer()
  return new Response(body.byteLength > 0 ? body : null, response)
}

/** The number of the running start of the app; 0 after it was killed. */
let run = 0
let starts = 0

/** A killed app sends nothing more, and receives nothing. */
async function whileRunning<Result>(call: () => Promise<Result>, start = run): Promise<Result> {
  if (start === 0 || start !== run) return never()
  try {
    return await call()
  } finally {
    if (start !== run) await never()
  }
}

const reach = globalThis.fetch
const digest = crypto.subtle.digest.bind(crypto.subtle)
crypto.subtle.digest = (...args) => counted(digest(...args))
vi.stubGlobal('navigator', { onLine: true })
vi.stubGlobal('document', { addEventListener: () => {} })
vi.stubGlobal('fetch', async (input: RequestInfo | URL, init?: RequestInit) => {
  const request = new Request(input, init)
  const send = () => counted(reach(request).then(withBody))
  if (!request.url.endsWith('verify-receipt-v2')) return send()
  return whileRunning(async () =>
    phone.network(send, (await counted(request.clone().json())) as Record<string, unknown>),
  )
})
// Loads what the app imports on demand.
await Promise.all([billing.unconsumedPurchases(), paymentEnvironment()])

/** Moves the clock from timer to timer until the work is done. */
export async function soon<Result>(work: Promise<Result>): Promise<Result> {
  let isDone = false
  const end = () => (isDone = true)
  work.then(end, end)
  for (;;) {
    await idle()
    if (isDone) return work
    vi.advanceTimersToNextTimer()
  }
}

export const isRunning = (): boolean => run !== 0

let onKill = () => {}
/** Ends the running app, whatever it was about to do. */
export function kill(): void {
  run = 0
  onKill()
}

export const product = { id: 'star500', price: '₩7,500', rawPrice: 7_500, currencyCode: 'KRW' }

type Report = (...report: Parameters<GrantServices['report']>) => Promise<unknown>

export function startApp(report: Report = async () => true) {
  kill()
  const time = Date.now()
  // Also sets the clock back to the start of the test.
  vi.clearAllTimers()
  vi.setSystemTime(time)
  const current = ++starts
  run = current
  purchaseProgressProvider.setState({ phases: {} })
  const isKilled = new Promise<void>((resolve) => (onKill = resolve))
  const alive = <Result>(call: () => Promise<Result>) => whileRunning(call, current)
  const purchases = createPurchases({
    billing: {
      ...billing,
      unconsumedPurchases: () => alive(() => billing.unconsumedPurchases()),
      openSheet: (...args) => alive(() => billing.openSheet(...args)),
      consume: (receipt) => alive(() => billing.consume(receipt)),
      onPurchase: (listener) => billing.onPurchase((purchase) => run === current && listener(purchase)),
      onReturn: (listener) => billing.onReturn(() => run === current && listener()),
    },
    report: async (...args) => (await alive(() => report(...args))) === true,
    showResult: (result) => phone.shown.push(result),
  })
  purchases.start()
  const confirm = async () => (phone.confirmations++, { isEventPromised: false })
  return {
    /** Resolves to undefined if the app is killed first. */
    buy: (id = product.id) => soon(Promise.race([purchases.buy({ ...product, id }, confirm), isKilled])),
    openPage: () => soon(purchases.prepare()),
  }
}

export async function openStore(report?: Report) {
  const store = startApp(report)
  await store.openPage()
  return store
}

/** The candy at the server and on screen, and how many purchases the store, and the phone, have not finished. */
export async function state() {
  const { star } = WalletSummaryModel.fromJson(await rpc('get_wallet_summary'))
  const onScreen = queryClient.getQueryData(walletSummaryProvider().queryKey)?.star
  const unfinished = (await readPurchases()).filter(({ state, sendAt }) => state === 'pending' || sendAt !== null)
  return {
    candy: Number(star),
    onScreen: Number(onScreen),
    unconsumed: (await billing.unconsumedPurchases()).length,
    unfinished: unfinished.length,
  }
}
export const finished = (candy: number) => ({ candy, onScreen: candy, unconsumed: 0, unfinished: 0 })

async function callStore(method: string, body: object): Promise<StorePurchase> {
  const request = new Request('http://127.0.0.1/fakes/store/purchases', { method, body: JSON.stringify(body) })
  return (await (await counted(reach(request).then(withBody))).json()) as StorePurchase
}

/** Pays without the app noticing, as if it had been killed behind the payment sheet. */
export const payUnseen = (state: StorePurchase['state'] = 'paid', owner = users.poor.id, productId = product.id) =>
  callStore('POST', { phone: localStorage.storePhone as string, productId, owner, state })

/** What the store does with a purchase on its own. */
export const changeAtStore = (
  { receipt }: StorePurchase,
  change: { readonly state: 'paid' | 'cancelled' } | { readonly isStillListed: true },
) => callStore('PATCH', { receipt, ...change })

/** A phone that has never bought anything. */
export function resetPhone(): void {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
  for (const key of ['purchases', 'receipt_queue_v1', 'awaited_candy', 'seen_candy']) localStorage.removeItem(key)
  localStorage.storePhone = crypto.randomUUID()
  Object.assign(phone, { onSheet: () => 'paid', network: pass, shown: [], confirmations: 0, sheets: 0 })
}

/** Late responses would reach the next test. */
export async function endApp(): Promise<void> {
  kill()
  await signOut()
  await idle()
  vi.useRealTimers()
}
