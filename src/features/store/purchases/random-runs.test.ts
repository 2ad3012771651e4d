/*
 * Runs twelve random steps per seed against a simulated phone, store and server, then lets
 * everything recover and compares the buyers' candy with what the store's table says was paid.
 * Separate random streams choose the user's actions, the network's behaviour, the store's list and
 * the fate of reports. Actions, network behaviour and results go into one shared trace, which each
 * final comparison carries on both sides, so that a failing run prints its history.
 */
import { afterEach, expect, test, vi } from 'vitest'

import { currentUserId, signOut } from '#/backend/session'
import { signInAs } from '#/backend/testing'
import { pause } from '#/core/pause'
import { billing, type StorePurchase } from '#/platform/billing'

import { users } from '../../../../local-backend/seed/users'
import type { PurchaseResult } from './purchase'
import {
  changeAtStore,
  endApp,
  isRunning,
  kill,
  lose,
  never,
  openStore,
  pass,
  payUnseen,
  phone,
  resetPhone,
  soon,
  state,
  world,
  type Network,
} from './testing'

/** For a thorough run: `SEEDS=500 npx vitest run random-runs`. One seed alone: `SEED=17`. */
const { SEED, SEEDS = 5 } = process.env
/**
 * `SEED=17` runs only seed 17 and ignores `SEEDS`; with neither set, the seeds are 1 to 5.
 */
const seeds = SEED ? [Number(SEED)] : Array.from({ length: Number(SEEDS) }, (_, index) => index + 1)

const buyers = [users.poor, users.rich2]
const candyOf: Readonly<Record<string, number>> = { star100: 100, star500: 500 }

/** Mulberry32: the same numbers for the same seed. */
function randomizer(seed: number) {
  let state = seed
  const random = () => {
    state = (state + 0x6d2b79f5) | 0
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    // The unsigned shift keeps the result in the range from 0 to just below 1, so the index
    // derived from it never reaches the number of choices.
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
  }
  // Repeating a choice raises its weight: `pick('paid', 'paid', 'cancel')` gives 'paid' in two of
  // three cases.
  return <Choice>(...choices: readonly Choice[]) => choices[Math.floor(random() * choices.length)]!
}

type Pick = ReturnType<typeof randomizer>
type Four = [Pick, Pick, Pick, Pick]

afterEach(async () => {
  vi.restoreAllMocks()
  await endApp()
})

test.each(seeds)('paid candy comes once, whatever happens (seed %i)', async (seed) => {
  // One generator for each, so that the order of concurrent requests changes little.
  const [pick, pickNetwork, pickList, pickReport] = [1, 2, 3, 4].map((part) => randomizer(10 * seed + part)) as Four
  resetPhone()
  const trace: unknown[] = []
  /** The operation ids of the receipts that the buyers have seen, and of the reports. */
  const receipts: string[] = []
  const reports = new Set<string>()
  // A result that is an object carries a settlement and counts as candy seen; others are only
  // traced. The list keeps duplicates, because the checks at the end count them.
  const see = (result: PurchaseResult | void) => {
    trace.push(typeof result === 'object' ? 'candy' : result)
    if (typeof result === 'object') receipts.push(`${currentUserId()} ${result.settlement.operationId}`)
  }
  // Replaces `push`, so that results shown outside a running `buy` are counted together with those
  // it returns.
  phone.shown = Object.assign([], { push: (result: PurchaseResult) => (trace.push('shown'), see(result)) })
  // About one report in three is refused. An accepted one is kept by operation id, so accepting
  // the same report again does not raise the count.
  const start = () =>
    openStore(async (_, { operationId }) => pickReport(true, true, false) && reports.add(operationId) && true)

  const signIn = async (user = pick(...buyers)) => {
    trace.push(`sign in ${user.nickname}`)
    await signOut()
    await signInAs(user.email)
  }
  // Signs in each buyer in turn, in the order of `buyers`, and leaves the last one signed in.
  const balances = async () => {
    const all = []
    for (const user of buyers) {
      await signIn(user)
      all.push((await state()).candy)
    }
    return all
  }
  const before = await balances()

  // What matters is when `send` runs: 'lost' and 'killed' fail after the server has handled the
  // request, 'not sent' fails before it sees one.
  const networks: Record<string, Network> = {
    pass,
    lost: async (send) => (await send(), lose()),
    'not sent': lose,
    silence: never,
    killed: async (send) => (await send(), kill(), never()),
    'user changed': async (send) => {
      const response = await send()
      await signIn()
      return response
    },
    'signed out': async (send) => (await signOut(), send()),
    // The server knows the receipt, and does not reject it although the order is unpaid.
    noted: async (send) => {
      const response = await send()
      return response.status === 422 ? Response.json({ success: true }) : response
    },
    ...Object.fromEntries([401, 409, 500, 503].map((status) => [status, () => Response.json({}, { status })])),
  }
  phone.network = (send, body) => {
    // Four extra entries join the twelve named networks, so 'pass' is drawn in 5 of 16 cases.
    const name = pickNetwork('pass', 'pass', 'pass', 'pass', ...Object.keys(networks))
    trace.push(`network ${name}`)
    return networks[name]!(send, body)
  }
  // Taken before the spy is installed, so this stays the real list. The mock falls back to it, and
  // the test uses it to see orders that the random list may hide.
  const { unconsumedPurchases } = billing
  const lists: Record<string, () => Promise<readonly StorePurchase[]>> = { empty: async () => [], failing: lose }
  const list = vi.spyOn(billing, 'unconsumedPurchases').mockImplementation(() => {
    const name = pickList('full', 'full', 'full', 'full', 'full', 'full', 'empty', 'failing')
    // 'full' has no entry in `lists` and so reaches the real function: 6 of 8 calls.
    return (lists[name] ?? unconsumedPurchases)()
  })

  let store = await start()
  for (let step = 0; step < 12; step++) {
    // A step may have killed the app, and a new start may be killed as well, hence a loop.
    while (!isRunning()) store = await start()
    const action = pick('buy', 'buy', 'buy', 'buy', 'restart', 'sign in', 'wait', 'order', 'clock')
    if (action === 'restart') store = await start()
    if (action === 'sign in') await signIn()
    if (action === 'wait') await soon(pause(pick(5_000, 30_000, 400_000)))
    if (action === 'clock') vi.setSystemTime(Date.now() + pick(-3, 3) * 3_600_000)
    if (action === 'order') {
      const order = (await unconsumedPurchases()).find((one) => one.state === 'pending')
      if (order) await changeAtStore(order, { state: pick('paid', 'cancelled') })
    }
    if (action === 'buy') {
      const id = pick(...Object.keys(candyOf))
      const sheet = pick('paid', 'paid', 'paid', 'pending', 'cancel', 'error', 'silence', 'paid unseen', 'unknown')
      trace.push(`buy ${id}: ${sheet}`)
      // Called only when the sheet opens, so the payment belongs to whoever is signed in then. The
      // two cases below take the money but give the app no usable answer.
      const pay = () => payUnseen('paid', currentUserId()!, id)
      phone.onSheet = () => sheet
      if (sheet === 'paid unseen') phone.onSheet = async () => (await pay(), 'silence')
      if (sheet === 'unknown') phone.onSheet = async () => (await pay(), lose())
      const sheets = phone.sheets
      const result = await store.buy(id)
      see(result)
      // Once a sheet has opened, only a sheet that reports an error may end in 'failed'. The trace
      // equals itself, so the result alone decides.
      if (phone.sheets > sheets && sheet !== 'error') expect([result, trace]).not.toEqual(['failed', trace])
    } else trace.push(action)
  }

  // The network and the store recover.
  phone.network = pass
  list.mockRestore()
  // Orders still pending become paid, so they count in the expected candy too.
  for (const order of await unconsumedPurchases())
    if (order.state === 'pending') await changeAtStore(order, { state: 'paid' })
  // Each buyer gets a fresh start and 140 s, more than the longest retry wait of 128 s, so that
  // queued receipts come due again.
  for (const user of buyers) {
    await signIn(user)
    await start()
    await soon(pause(140_000))
  }
  const paid = await world.database.rows<{ owner: string; product_id: string }>(
    `select owner, product_id from fakes.store_purchases where phone = $1 and state = 'paid'`,
    [localStorage.storePhone],
  )
  // A buyer who began with 40 candy and paid for star100 and star500 once each must end with 640.
  const expected = buyers.map(
    ({ id }, index) =>
      before[index]! + paid.filter(({ owner }) => owner === id).reduce((sum, one) => sum + candyOf[one.product_id]!, 0),
  )
  expect({ candy: await balances(), trace }).toEqual({ candy: expected, trace })
  expect({ reports: reports.size, trace }).toEqual({ reports: paid.length, trace })

  // Compares numbers only; whether a receipt was seen twice is checked at the very end.
  expect({ receipts: receipts.length, trace }).toEqual({ receipts: paid.length, trace })

  // Four more purchases, two products for each buyer, must settle as new ones. A leftover of an
  // earlier payment would show up here as a replay.
  phone.onSheet = () => 'paid'
  for (const user of buyers) {
    await signIn(user)
    store = await start()
    for (const id of Object.keys(candyOf)) {
      const result = await store.buy(id)
      see(result)
      expect({ result, trace }).toMatchObject({ result: { settlement: { replayed: false } }, trace })
    }
  }
  expect({ repeated: receipts.length - new Set(receipts).size, trace }).toEqual({ repeated: 0, trace })
})
