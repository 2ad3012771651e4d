import { afterEach, beforeEach, expect, test, vi } from 'vitest'

import { rpc, queryClient } from '#/backend'
import { currentUserId, signOut } from '#/backend/session'
import { openTestBackend, signInAs } from '#/backend/testing'
import { pause } from '#/core/pause'
import { walletSummaryProvider } from '#/features/wallet'
import { WalletSummaryModel } from '#/models/wallet-summary'
import { billing, type StorePurchase } from '#/platform/billing'

import { users } from '../../../../local-backend/seed/users'
import type { PurchaseOutcome } from './outcome'
import { purchaseProgressProvider } from './progress'
import { createPurchaseService } from './purchase-service'

/** What the person does on the payment sheet. */
let onSheet: () => unknown
vi.mock('#/app/simulators/payment', () => ({ showPaymentSheet: () => onSheet() }))

type Send = () => Promise<Response>
/** What the network does to a receipt on its way; `send` lets it reach the server. */
let network: (send: Send, body: Record<string, unknown>) => Promise<Response> | Response
const pass = (send: Send) => send()
const lose = () => Promise.reject(new TypeError('fetch failed'))
const never = () => new Promise<Response>(() => {})

await openTestBackend()
/** What is on its way and will be answered. */
let underWay = 0
function counted<Result>(work: Promise<Result>): Promise<Result> {
  underWay++
  return work.finally(() => underWay--)
}
const reach = globalThis.fetch
const digest = crypto.subtle.digest.bind(crypto.subtle)
vi.spyOn(crypto.subtle, 'digest').mockImplementation((...args) => counted(digest(...args)))
vi.stubGlobal('navigator', { onLine: true })
vi.stubGlobal('document', { addEventListener: () => {} })
vi.stubGlobal('fetch', async (input: RequestInfo | URL, init?: RequestInit) => {
  const request = new Request(input, init)
  const send = () => counted(reach(request))
  if (!request.url.endsWith('verify-receipt-v2')) return send()
  return network(send, (await counted(request.clone().json())) as Record<string, unknown>)
})
await billing.unconsumedPurchases()

/** Lets time pass while nothing else is under way. */
async function soon<Result>(work: Promise<Result>): Promise<Result> {
  let isDone = false
  const end = () => (isDone = true)
  work.then(end, end)
  while (!isDone) {
    for (let turn = 0; turn < 20; turn++) await new Promise(setImmediate)
    await vi.dynamicImportSettled()
    if (underWay === 0 && !isDone) await vi.advanceTimersByTimeAsync(500)
  }
  return work
}

const product = { id: 'star500', price: '₩7,500', rawPrice: 7_500, currencyCode: 'KRW' }
let told: PurchaseOutcome[]
/** How often somebody was asked whether they want to pay. */
let questions: number
const confirm = async () => (questions++, { isEventPromised: false })
/** Ends the application that runs, whatever it was about to do. */
let kill = () => {}

function startApplication(report: () => Promise<unknown> = async () => true) {
  kill()
  purchaseProgressProvider.setState({ phases: {} })
  let isAlive = true
  const end = new Promise<void>((resolve) => {
    kill = () => {
      isAlive = false
      resolve()
    }
  })
  const alive = <Answer>(call: () => Promise<Answer>) => (isAlive ? call() : new Promise<Answer>(() => {}))
  const purchases = createPurchaseService({
    billing: {
      ...billing,
      unconsumedPurchases: () => alive(billing.unconsumedPurchases),
      consume: (receipt) => alive(() => billing.consume(receipt)),
      onPurchase: (listener) => billing.onPurchase((purchase) => isAlive && listener(purchase)),
      onReturn: (listener) => billing.onReturn(() => isAlive && listener()),
    },
    report: async () => (await alive(report)) === true,
    showOutcome: (outcome) => told.push(outcome),
  })
  purchases.start()
  return {
    buy: (id = product.id) => soon(Promise.race([purchases.buy({ ...product, id }, confirm), end])),
    open: () => soon(purchases.prepare()),
  }
}

async function openStore(report?: () => Promise<unknown>) {
  const store = startApplication(report)
  await store.open()
  return store
}

/** The candy that somebody has by the server, and the one on screen; beside it what is not done with yet. */
async function state() {
  const { star } = WalletSummaryModel.fromJson(await rpc('get_wallet_summary'))
  const shown = queryClient.getQueryData(walletSummaryProvider().queryKey)?.star
  const written = JSON.parse(localStorage.getItem('receipt_queue_v1') ?? '[]') as unknown[]
  return {
    candy: Number(star),
    shown: Number(shown),
    held: (await billing.unconsumedPurchases()).length,
    written: written.length,
  }
}
const candy = { settlement: { baseStarAmount: 500n } }
const done = (candy: number) => ({ candy, shown: candy, held: 0, written: 0 })

/** Pays without the application, as if it had been killed on the way. */
async function payUnseen(state: StorePurchase['state'] = 'paid', owner = users.poor.id, productId = product.id) {
  const body = JSON.stringify({ phone: localStorage.storePhone as string, productId, owner, state })
  const answer = await fetch('http://127.0.0.1/fakes/store/purchases', { method: 'POST', body })
  return (await answer.json()) as StorePurchase
}

/** Only the cover of a payment, which goes with the phase "paying", keeps the person from doing anything else. */
function phasesAfter(...times: readonly number[]): unknown[] {
  const phases: unknown[] = []
  for (const time of times) setTimeout(() => phases.push(purchaseProgressProvider.getState().phases.STAR500), time)
  return phases
}

let before = 0

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  localStorage.storePhone = crypto.randomUUID()
  localStorage.removeItem('receipt_queue_v1')
  localStorage.removeItem('awaited_candy')
  told = []
  questions = 0
  network = pass
  onSheet = () => 'paid'
  await signInAs('poor@fans.test')
  before = (await state()).candy
})
afterEach(async () => {
  await signOut()
  vi.useRealTimers()
})

test('after each way in which the sheet can end the product can be bought again at once', async () => {
  const { buy } = await openStore()
  expect(await buy()).toMatchObject({ settlement: { baseStarAmount: 500n, replayed: false } })
  onSheet = () => 'cancel'
  expect(await buy()).toBe('cancelled')
  onSheet = () => 'error'
  expect(await buy()).toBe('failed')
  onSheet = () => 'silence'
  const phases = phasesAfter(5_000, 15_000)
  expect(await buy()).toBe('unheard')
  expect(phases).toEqual(['paying', 'settling'])
  onSheet = async () => (await payUnseen(), 'silence')
  expect(await buy()).toMatchObject({ settlement: { baseStarAmount: 500n, replayed: false } })
  onSheet = () => 'paid'
  expect(await buy()).toMatchObject({ settlement: { baseStarAmount: 500n, replayed: false } })
  await expect.poll(state).toEqual(done(before + 1_500))
  expect(told).toEqual([])
})

test('what the server answers decides, and nothing is lost or counted twice', async () => {
  const answer = (status: number, body = {}) => Response.json(body, { status })
  const lost = async (send: Send) => (await send(), lose())
  let calls = 0
  /** The first answer is another one. */
  const once = (other: typeof network) => (send: Send, body: Record<string, unknown>) =>
    calls++ === 0 ? other(send, body) : send()
  const cases: Array<[string, typeof network, unknown, number]> = [
    ['503, then 200', once(() => answer(503)), { settlement: { replayed: false } }, 2],
    ['a lost answer, then 200', once(lost), { settlement: { replayed: true, replayCausedByRetry: true } }, 2],
    ['401, then 200', once(() => answer(401)), { settlement: { replayed: false } }, 2],
    ['409 without a grant, then 200', once(() => answer(409)), { settlement: { replayed: false } }, 2],
    ['409 with a grant', async (send) => (await send(), answer(409, { grant_confirmed: true })), 'grantedBefore', 1],
    ['the older form', async (send) => (await send(), answer(200, { success: true })), 'grantedBefore', 1],
  ]
  const { buy } = await openStore()
  for (const [index, [name, on, outcome, requests]] of cases.entries()) {
    calls = 0
    network = on
    expect([name, await buy()]).toMatchObject([name, outcome])
    await expect.poll(async () => [name, await state()]).toEqual([name, done(before + 500 * (index + 1))])
    if (requests > 1) expect([name, calls]).toEqual([name, requests])
  }
})

test('a refused purchase holds up its own product only, and the store can pay it back', async () => {
  const { buy } = await openStore()
  for (const status of [400, 403, 422]) {
    localStorage.storePhone = crypto.randomUUID()
    network = () => Response.json({}, { status })
    expect([status, await buy()]).toEqual([status, 'refused'])
    expect([status, await buy()]).toEqual([status, 'refused'])
    expect(await state()).toMatchObject({ candy: before, held: 1 })
    network = pass
    expect(await buy('star100')).toMatchObject({ settlement: { baseStarAmount: 100n } })
    before = (await state()).candy
  }
})

test('whoever taps again while the store is still letting go of the first purchase can buy', async () => {
  const { consume } = billing
  vi.spyOn(billing, 'consume').mockImplementationOnce(async (receipt) => (await pause(3_000), consume(receipt)))
  const { buy } = await openStore()
  expect(await buy()).toMatchObject({ settlement: { baseStarAmount: 500n } })
  expect(await buy()).toMatchObject({ settlement: { baseStarAmount: 500n } })
  await expect.poll(state).toEqual(done(before + 1_000))
})

test('what the store does not let go of after the candy has come can be bought again after a restart', async () => {
  const complete = vi.spyOn(billing, 'consume').mockResolvedValue(false)
  const { buy } = await openStore()
  expect(await buy()).toMatchObject({ settlement: { baseStarAmount: 500n } })
  expect(await buy()).toBe('heldUntilRestart')
  complete.mockRestore()
  expect(await (await openStore()).buy()).toMatchObject({ settlement: { baseStarAmount: 500n } })
  await expect.poll(state).toEqual(done(before + 1_000))
})

test('while the server is silent a payment is not called a failure, its product rests, and the candy comes later', async () => {
  const { buy } = await openStore()
  network = never
  const phases = phasesAfter(5_000, 15_000)
  expect(await buy()).toBe('unsettled')
  expect(phases).toEqual(['paying', 'settling'])
  expect([await buy(), questions]).toEqual(['unsettled', 1])
  expect(await state()).toMatchObject({ candy: before, held: 1, written: 1 })
  network = pass
  // The last requests from before are still on their way. Nobody does anything meanwhile.
  await soon(pause(150_000))
  await expect.poll(state).toEqual(done(before + 500))
  expect(told).toMatchObject([{ settlement: { baseStarAmount: 500n } }])
  expect(await buy()).toMatchObject({ settlement: { baseStarAmount: 500n } })
})

test('money that was taken is never called a failure, and its candy is shown when the store knows of it', async () => {
  const { unconsumedPurchases } = billing
  const starts: Array<[next: () => unknown, answer: () => Promise<StorePurchase[]>]> = [
    [() => {}, lose],
    [startApplication, async () => []],
  ]
  for (const [next, answer] of starts) {
    const { buy } = await openStore()
    const list = vi.spyOn(billing, 'unconsumedPurchases')
    onSheet = async () => (await payUnseen(), list.mockImplementation(answer), lose())
    expect(await buy()).toBe('unheard')
    next()
    setTimeout(() => list.mockImplementation(unconsumedPurchases), 120_000)
    // Nobody does anything meanwhile.
    await soon(pause(130_000))
    list.mockRestore()
  }
  await expect.poll(state).toMatchObject({ candy: before + 1_000, held: 0, written: 0 })
  expect(told).toMatchObject([candy, candy])
})

test('while the store cannot be asked about a payment nobody pays for it again', async () => {
  const { buy } = await openStore()
  const list = vi.spyOn(billing, 'unconsumedPurchases')
  onSheet = async () => (await payUnseen(), list.mockImplementation(lose), lose())
  expect([await buy(), await buy(), questions]).toEqual(['unheard', 'unheard', 1])
  vi.stubGlobal('navigator', { onLine: false })
  expect([await buy('star100'), questions]).toEqual(['offline', 1])
  vi.stubGlobal('navigator', { onLine: true })
  list.mockRestore()
  expect([await buy(), questions]).toMatchObject([candy, 1])

  // And nobody hears of an earlier payment that there is not.
  const { unconsumedPurchases } = billing
  const silent = vi.spyOn(billing, 'unconsumedPurchases').mockImplementation(lose)
  const store = await openStore()
  silent.mockImplementationOnce(unconsumedPurchases)
  expect([await store.buy(), questions]).toEqual(['notReady', 1])
  silent.mockRestore()
})

test('another pack need not wait until the server has answered for the first one', async () => {
  const { buy } = await openStore()
  let first = Promise.resolve<unknown>(undefined)
  await new Promise<void>((isSent) => {
    network = (send, { productId }) => (productId === 'star500' ? (isSent(), never()) : send())
    first = buy()
  })
  expect(await buy('star100')).toMatchObject({ settlement: { baseStarAmount: 100n } })
  expect(await first).toBe('unsettled')
})

test('with an earlier payment still open the store says so before anybody confirms', async () => {
  await payUnseen()
  network = () => Response.json({}, { status: 500 })
  const { buy } = await openStore()
  expect([await buy('star100'), questions]).toEqual(['crediting', 0])
  network = pass
  await soon(pause(10_000))
  await expect.poll(state).toMatchObject({ candy: before + 500, held: 0, written: 0 })
  expect(await buy('star100')).toMatchObject({ settlement: { baseStarAmount: 100n } })

  network = () => Response.json({}, { status: 500 })
  expect(await buy()).toBe('unsettled')
  network = () => Response.json({}, { status: 422 })
  await soon(pause(20_000))
  // Who was promised candy that does not come hears so, once; candy is shown to whoever did not wait for it as well.
  expect(told).toMatchObject([candy, 'refused'])

  // Also after a restart.
  network = pass
  const store = await openStore()
  network = () => Response.json({}, { status: 500 })
  expect(await store.buy('star1000')).toBe('unsettled')
  network = () => Response.json({}, { status: 422 })
  await openStore()
  await openStore()
  expect(told).toMatchObject([candy, 'refused', candy, 'refused'])
})

test('whoever is signed out after paying hears where their candy is and then that it came, the next person nothing', async () => {
  const { buy } = await openStore()
  network = async () => (await signOut(), Response.json({}, { status: 401 }))
  expect(await buy()).toBe('signedOut')
  network = pass
  await signInAs('poor@fans.test')
  await expect.poll(state).toEqual(done(before + 500))

  expect(told).toMatchObject([candy])

  // The answer comes when somebody else is here, who hears nothing of it.
  network = async (send) => {
    const answer = await send()
    await signOut()
    await signInAs('rich2@fans.test')
    return answer
  }
  expect(await buy()).toBe('cancelled')
  await expect.poll(currentUserId).toBe(users.rich2.id)
  expect(told).toHaveLength(1)
  network = pass
  await signOut()
  await signInAs('poor@fans.test')
  await expect.poll(() => told).toMatchObject([candy, candy])
  await expect.poll(state).toEqual(done(before + 1_000))
})

test('what the store goes on listing after it was used up is shown no second time, and everybody can buy it', async () => {
  const first = await payUnseen()
  const onPurchase = vi.spyOn(billing, 'onPurchase')
  const { buy } = await openStore()
  await expect.poll(state).toEqual(done(before + 500))
  const body = JSON.stringify({ receipt: first.receipt, isStillListed: true })
  await fetch('http://127.0.0.1/fakes/store/purchases', { method: 'PATCH', body })
  expect(await billing.unconsumedPurchases()).toHaveLength(1)
  onSheet = () => (onPurchase.mock.lastCall?.[0](first), 'silence')
  expect(await buy()).toBe('unheard')
  // They still wait for the second payment when the first one is listed again.
  await openStore()
  expect(told).toMatchObject([candy])

  onSheet = () => 'paid'
  await signOut()
  await signInAs('rich2@fans.test')
  expect(await startApplication().buy()).toMatchObject({ settlement: { baseStarAmount: 500n, replayed: false } })
})

test('odd texts in place of the written receipts keep nobody from buying', async () => {
  for (const text of ['null', '[null]', '[{}]', 'no JSON']) {
    localStorage.receipt_queue_v1 = text
    expect([text, await (await openStore()).buy()]).toMatchObject([text, { settlement: { baseStarAmount: 500n } }])
  }
})

test('killed at any moment between payment and credit, the next start credits once and shows the receipt once', async () => {
  const moments: Array<[string, () => unknown]> = [
    ['before the application hears of the payment', async () => (await payUnseen(), kill(), 'cancel')],
    ['before the server hears of it', () => ((network = () => (kill(), never())), 'paid')],
    ['before the answer comes', () => ((network = async (send) => (await send(), kill(), never())), 'paid')],
    ['before the report is kept', () => ((report = () => (kill(), never())), 'paid')],
  ]
  let report: () => Promise<unknown>
  for (const [index, [moment, choose]] of moments.entries()) {
    report = async () => true
    const { buy } = await openStore(() => report())
    onSheet = choose
    await buy()
    network = pass
    startApplication()
    await expect.poll(async () => [moment, await state()]).toEqual([moment, done(before + 500 * (index + 1))])
  }
  // The last one was shown before the application ended.
  expect(told).toMatchObject([candy, candy, candy])
})

test('nobody gets the candy that somebody else has paid', async () => {
  const { buy } = await openStore()
  network = async () => {
    await signOut()
    await signInAs('rich2@fans.test')
    return never()
  }
  expect(await buy()).toBe('cancelled')
  await expect.poll(currentUserId).toBe(users.rich2.id)
  network = pass
  const others = (await state()).candy
  // The store holds one purchase, which is not theirs: the product has to wait, and nothing else.
  expect(await buy()).toBe('held')
  expect(await buy('star100')).toMatchObject({ settlement: { baseStarAmount: 100n } })
  expect(await state()).toMatchObject({ candy: others + 100, held: 1 })

  // The request that nobody answers ends.
  await soon(pause(30_000))
  await signOut()
  await signInAs('poor@fans.test')
  await expect.poll(state).toEqual(done(before + 500))
})

test('a payment that takes days is credited when it comes through, wherever the person is', async () => {
  const { buy } = await openStore()
  onSheet = () => 'pending'
  expect(await buy()).toBe('pending')
  expect(await buy()).toBe('pending')
  const [order] = await billing.unconsumedPurchases()
  await expect.poll(state).toMatchObject({ candy: before, held: 1, written: 1 })

  // With the application open the store tells of it, else the next start finds it.
  onSheet = () => ({ receipt: order!.receipt, state: 'paid' })
  expect(await buy('star100')).toBe('cancelled')
  await expect.poll(state).toEqual(done(before + 500))
  expect(told).toMatchObject([{ settlement: { baseStarAmount: 500n } }])

  // Nobody waits for what the server says of it before it is paid.
  const { receipt } = await payUnseen('pending')
  network = (send, { productId }) => (productId === 'star500' ? never() : send())
  onSheet = () => 'paid'
  expect(await (await openStore()).buy('star100')).toMatchObject({ settlement: { baseStarAmount: 100n } })
  before += 100
  network = pass
  startApplication()
  // Nothing of this run may come after the next.
  await soon(pause(1_000))
  expect(await state()).toMatchObject({ held: 1, written: 1 })
  await fetch('http://127.0.0.1/fakes/store/purchases', {
    method: 'PATCH',
    body: JSON.stringify({ receipt, state: 'paid' }),
  })
  startApplication()
  await expect.poll(state).toEqual(done(before + 1_000))
  expect(told).toMatchObject([candy, candy])
})

test('a pack whose order was called off in the shop can be bought at once', async () => {
  const { buy } = await openStore()
  onSheet = () => 'pending'
  expect(await buy()).toBe('pending')
  const [order] = await billing.unconsumedPurchases()
  const body = JSON.stringify({ receipt: order!.receipt, state: 'cancelled' })
  await fetch('http://127.0.0.1/fakes/store/purchases', { method: 'PATCH', body })
  onSheet = () => 'paid'
  expect(await buy()).toMatchObject({ settlement: { baseStarAmount: 500n } })
})

test('a tap that brings in an older payment for the same product opens no sheet', async () => {
  const { buy } = await openStore()
  await payUnseen()
  const noSheet = () => expect.fail('Nobody pays twice')
  onSheet = noSheet
  expect(await buy()).toMatchObject({ settlement: { baseStarAmount: 500n } })

  onSheet = () => 'pending'
  expect(await buy()).toBe('pending')
  const [order] = await billing.unconsumedPurchases()
  const body = JSON.stringify({ receipt: order!.receipt, state: 'paid' })
  await fetch('http://127.0.0.1/fakes/store/purchases', { method: 'PATCH', body })
  onSheet = noSheet
  expect(await buy()).toMatchObject({ settlement: { baseStarAmount: 500n } })
})
