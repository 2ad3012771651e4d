/*
 * Casts votes through `castVote` against a local server with a real database, and replaces `fetch`
 * so that a vote request can be lost, refused or answered wrongly on the way. Most checks compare
 * three things: the returned outcome, the values in the query cache and the values on the server.
 * The server, the storage stub and the query cache are shared by the tests in order, so totals are
 * read first and compared as differences. `network` decides what happens to a vote request, while
 * `isOffline` cuts data and token requests. A test that changes `isOffline` or `navigator` has to
 * put it back itself.
 */
import { readFileSync } from 'node:fs'

import { QueryObserver } from '@tanstack/react-query'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'

import { rpc, initializeSupabase, invokeFunction } from '#/backend'
import { ALWAYS_STALE, queryClient } from '#/backend/query-client'
import { currentUserId, signInWithIdToken, signOut } from '#/backend/session'
import { walletSummaryProvider } from '#/features/wallet'
import { setLanguage, texts } from '#/l10n'
import type { VoteItemModel, VoteModel, VotePortal } from '#/models/vote'
import { WalletSummaryModel } from '#/models/wallet-summary'
import { loadEnvironment } from '#/platform/environment'
import { errorReporter } from '#/platform/error-reporter'

import { openTestWorld } from '../../../../../local-backend/testing'
import { totalOf } from '../../candidate/candidate'
import { asyncVoteItemListProvider } from '../../candidate/vote-items'
import { refreshTotals } from '../../candidate/vote-totals'
import { asyncVoteDetailProvider } from '../../vote-detail'
import { voteStateOf } from '../../vote-state'
import { castVote } from './cast-vote'
import { picVoteUsage } from './pay-for-picture'

/**
 * One server for the whole file: votes add up from test to test, so expectations build on totals
 * read at the start of a test.
 */
const world = await openTestWorld()
/**
 * Passed as `wait`, so that retries follow each other without the real pauses.
 */
const noWait = async () => {}

type Send = () => Promise<Response>
/** Replaces the network for votes. `send` lets a request reach the server. */
let network: (send: Send, request: Request) => Promise<Response>
/** The request ids that were sent. */
let sent: string[]

/**
 * Fails data and token requests only. Votes still go through `network`, and `navigator.onLine` is
 * a separate switch.
 */
let isOffline = false
/** Delays the next response with totals. */
let holdTotals = false
/**
 * Calling an entry lets the response that is held back arrive.
 */
const heldTotals: Array<() => void> = []

const reach = (send: Send) => send()
/**
 * The request does not reach the server, so nothing is counted.
 */
const cut = () => Promise.reject(new TypeError('Failed to fetch'))
/**
 * The server counts the vote first, then the app sees the same error as with `cut`. From the error
 * alone it cannot tell the two apart.
 */
const loseAnswer = async (send: Send) => {
  await send()
  return cut()
}

/**
 * Sorts requests by URL: data and tokens can fail, one response with totals can be held back, and
 * votes of all three functions, whose names end in `voting-v2`, go through `network`. The rest
 * reaches the server directly.
 */
async function fetchFromWorld(input: RequestInfo | URL, init?: RequestInit): Promise<Response> {
  const request = new Request(input, init)
  if (isOffline && /\/rest\/|\/token/.test(request.url)) return cut()
  if (holdTotals && request.url.includes('select=id%2Cvote_total')) {
    // The server answers before the wait begins, so the held response contains the totals of that
    // moment. Clearing the flag lets later requests for totals pass.
    const response = await world.fetch(request)
    holdTotals = false
    await new Promise<void>((release) => heldTotals.push(release))
    return response
  }
  if (!/voting-v2$/.test(request.url)) return world.fetch(request)
  // Reads a clone because a body can be read only once and the server still needs it. Picture
  // votes have no `request_id`, so they add `undefined` and `sent` merely counts them. The entry
  // is added before `network` runs: `sent.length` is 1 during the first request.
  sent.push(((await request.clone().json()) as { request_id: string }).request_id)
  return network(() => world.fetch(request), request)
}

/**
 * The email is also the subject of the token, so signing in again with the same email means the
 * same person.
 */
function signIn(email: string) {
  const person = Buffer.from(JSON.stringify({ provider: 'google', sub: email, email }))
  return signInWithIdToken('google', { idToken: `local.${person.toString('base64url')}` })
}

/**
 * The vote id is part of the item id: 105 belongs to vote 1, 3101 to vote 31.
 */
const ballotFor = (voteItemId: number, portal: VotePortal = 'vote') => ({
  vote: { id: Math.floor(voteItemId / 100), title: {} } as VoteModel,
  voteItem: { id: voteItemId } as VoteItemModel,
  portal,
})

/**
 * Adds up all kinds of candy, so it does not matter which of them paid for a vote.
 */
const balance = ({ star, bonus, cotton }: WalletSummaryModel) => Number(star + bonus + cotton)

/** Casts a vote whose outcome the user sees, as the dialog does. */
async function castAndShow(...vote: Parameters<typeof castVote>) {
  const outcome = await castVote(...vote)
  // Failures have no `onShown`. Without this call a counted vote stays unseen, and casting the
  // same vote again brings a notice instead of a charge.
  if ('onShown' in outcome) outcome.onShown?.()
  return outcome
}

/** The total of the candidate and the balance on screen. */
const shown = (voteItemId: number, portal: VotePortal = 'vote') => {
  // Reads the cache without fetching. The balance must have been loaded before, which `watch`
  // does.
  const provider = asyncVoteItemListProvider(Math.floor(voteItemId / 100), portal)
  const item = queryClient.getQueryData(provider.queryKey)?.items.find(({ id }) => id === voteItemId)
  return [item && totalOf(item), balance(queryClient.getQueryData(walletSummaryProvider().queryKey)!)]
}

/** The same values on the server. */
async function onServer(voteItemId: number) {
  // The total comes straight from the database, but the balance is that of whoever is signed in at
  // the moment of the call.
  const [item] = await world.database.rows<{ total: string }>(
    'select vote_total as total from vote_item where id = $1',
    [voteItemId],
  )
  return [Number(item!.total), balance(WalletSummaryModel.fromJson(await rpc('get_wallet_summary')))]
}

/** Observes a ranking and the balance, as the page behind the dialog does. */
async function watch(voteId: number, portal: VotePortal = 'vote') {
  const [items, wallet] = [asyncVoteItemListProvider(voteId, portal), walletSummaryProvider()]
  // The observers stay subscribed after the test, so a later refetch still has someone to serve.
  // The wallet is fetched anew even if an earlier test has left a balance in the cache.
  new QueryObserver(queryClient, items).subscribe(() => {})
  new QueryObserver(queryClient, wallet).subscribe(() => {})
  await Promise.all([queryClient.fetchQuery(items), queryClient.fetchQuery({ ...wallet, staleTime: ALWAYS_STALE })])
}

// The stubs are in place before the backend is initialized, so that it does not start with the
// real ones. The language is fixed because some tests look for Korean text.
beforeAll(async () => {
  const stored = new Map<string, string>()
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => stored.get(key) ?? null,
    setItem: (key: string, value: string) => void stored.set(key, value),
    removeItem: (key: string) => void stored.delete(key),
  })
  vi.stubGlobal('fetch', fetchFromWorld)
  vi.stubGlobal('navigator', { onLine: true })
  loadEnvironment(readFileSync('config/local.json', 'utf8'))
  await setLanguage('ko')
  await initializeSupabase()
})

// Signs in each time because a test may end with another user or a rejected session.
beforeEach(async () => {
  network = reach
  sent = []
  await signIn('rich@fans.test')
})

test('the response to a vote updates total and balance', async () => {
  // Valid JSON that is not a list must not keep the vote from being sent.
  localStorage.setItem('unanswered_votes', 'null')
  await watch(1)
  const [total = 0, candy = 0] = shown(105)
  // Totals that were requested before the vote must not replace those after it.
  holdTotals = true
  // Starts before the vote and is held with the old totals. Waiting for the held response matters:
  // otherwise the vote could be counted first and the response would no longer be outdated.
  const late = refreshTotals(1)
  await expect.poll(() => heldTotals).toHaveLength(1)
  expect(await castVote(ballotFor(105), 12n)).toMatchObject({ receipt: { addedVoteTotal: 12 } })
  for (const release of heldTotals) release()
  await late
  // The old totals arrived last, and still the 12 votes are on screen.
  expect(shown(105)).toEqual([total + 12, candy - 12])
  expect(await onServer(105)).toEqual(shown(105))
})

test('after a lost response the outcome is unknown until the next attempt, and the vote is charged once', async () => {
  await watch(1)
  const [total = 0, candy = 0] = shown(106)
  // The server counts the 30 votes, but no attempt gets an answer.
  network = loseAnswer
  expect(await castVote(ballotFor(106), 30n, noWait)).toEqual({ message: texts().voteInDoubt })
  // Polls because `castVote` does not wait for the refetch that it starts.
  await expect.poll(() => shown(106)).toEqual([total + 30, candy - 30])

  // The outcome stays unknown after a 5xx, a gateway's rejection, or if the session cannot be refreshed.
  for (const status of [502, 403]) {
    // Neither status tells whether the earlier request has counted, so the vote must not be given
    // up as rejected.
    network = async () => new Response('From a gateway', { status })
    expect(await castVote(ballotFor(106), 30n, noWait)).toEqual({ message: texts().voteInDoubt })
  }
  network = reach
  // The same candidate and amount reuse the stored request id. The server has already counted it,
  // so the user gets a notice about the 30 votes and pays nothing more.
  expect(await castAndShow(ballotFor(106), 30n)).toMatchObject({ notice: expect.stringContaining('30표') as string })
  // One id across all four calls of `castVote`, including their retries.
  expect(new Set(sent).size).toBe(1)
  expect(shown(106)).toEqual([total + 30, candy - 30])
  expect(await onServer(106)).toEqual(shown(106))

  // After the notice, the same candidate and amount make a new vote, which is charged.
  await castVote(ballotFor(106), 30n)
  expect(await onServer(106)).toEqual([total + 60, candy - 60])

  // A vote that counts only at the second attempt is celebrated, also if the first response to it is lost.
  network = cut
  // Leaves a vote of 31 that has not reached the server. The next call counts it with its first
  // request, loses that answer and learns of it from the second. This is a receipt and not a
  // notice, because the vote was not counted before that call.
  await castVote(ballotFor(106), 31n, noWait)
  sent = []
  network = (send) => (sent.length === 1 ? loseAnswer(send) : send())
  expect(await castVote(ballotFor(106), 31n, noWait)).toMatchObject({ receipt: { addedVoteTotal: 31 } })
})

test('the same vote is charged again only after the user has seen that the one before has counted', async () => {
  await watch(1)
  const [total = 0, candy = 0] = shown(104)
  // Stands for a vote that was sent just before the app was closed: it is in storage as
  // unanswered, and the server counts it below without the app noticing.
  const closedUpon = { vote_item_id: 104, amount: '40', request_id: crypto.randomUUID() }
  const another = { user_id: 'someone', vote_item_id: 104, amount: '1', request_id: crypto.randomUUID() }
  // An empty entry must not break the list, and the vote of another user must survive it, as the
  // last line of the test checks.
  const unanswered = [null, { user_id: currentUserId(), ...closedUpon }, another]
  localStorage.setItem('unanswered_votes', JSON.stringify(unanswered))
  await invokeFunction('voting-v2', { body: { vote_id: 1, ...closedUpon } })

  const notice = { notice: expect.stringContaining('40표') as string }
  // The stored vote is found, so the total stays at 40 more. The next vote of 40 is new and
  // charged. Its outcome is not shown, so the third call brings a notice again, and the total ends
  // at 80 more.
  expect(await castAndShow(ballotFor(104), 40n)).toMatchObject(notice)
  expect(await onServer(104)).toEqual([total + 40, candy - 40])
  expect(await castVote(ballotFor(104), 40n)).toMatchObject({ receipt: { addedVoteTotal: 40 } })
  expect(await castAndShow(ballotFor(104), 40n)).toMatchObject(notice)
  expect(await onServer(104)).toEqual([total + 80, candy - 80])
  expect(JSON.parse(localStorage.getItem('unanswered_votes')!)).toEqual([another])
})

test('a rejected vote shows the reason, and total and balance are refetched', async () => {
  const t = texts()
  // Builds a new response for each request, since a body can be read only once.
  const respond = (status: number, body: object) => async () => Response.json(body, { status })
  const conflict = { domain_code: 'TX_CONFLICT_RETRYABLE', retryable: true }
  // `calls` is the number of requests that one vote may cause: a repeated conflict is sent four
  // times, a lost connection three times, and a refusal with a clear reason once.
  const cases: Array<[name: string, item: number, amount: bigint, on: typeof network, message: string, calls: number]> =
    [
      ['over', 3101, 1n, reach, t.voteClosed, 1],
      ['not started', 2102, 1n, reach, t.voteIsUpcoming, 1],
      ['too little candy', 105, 999_999_999n, reach, t.candyShort, 1],
      ['conflict after conflict', 105, 5n, respond(409, conflict), t.errorOccurred, 4],
      [
        'too many requests',
        105,
        5n,
        respond(429, { message: '잠시 후 다시 시도해 주세요.' }),
        '잠시 후 다시 시도해 주세요.',
        1,
      ],
      ['no response', 105, 5n, cut, t.voteInDoubt, 3],
    ]
  for (const [name, item, amount, on, message, calls] of cases) {
    await watch(Math.floor(item / 100))
    const before = await onServer(item)
    network = on
    sent = []
    // The name is part of both sides, so a failing comparison shows which case it was.
    expect([name, await castVote(ballotFor(item), amount, noWait)]).toEqual([name, { message }])
    // However often a vote is retried, its request id stays the same.
    expect([name, sent.length, new Set(sent).size]).toEqual([name, calls, 1])
    await expect.poll(() => [name, ...shown(item)]).toEqual([name, ...before])
    expect([name, ...(await onServer(item))]).toEqual([name, ...before])
  }
})

test('voting in a vote that was ended early or deleted shows a message and refetches the vote', async () => {
  const t = texts()
  const provider = asyncVoteDetailProvider(6)
  const page = new QueryObserver(queryClient, provider)
  const leave = page.subscribe(() => {})
  await page.refetch()
  const shownVote = () => queryClient.getQueryData(provider.queryKey)
  // Changes the vote behind the app's back. The cached vote still looks open, so the reason has to
  // come from the server.
  await world.database.rows(`update vote set stop_at = now() - interval '1 minute' where id = 6`)
  expect(await castVote(ballotFor(601), 1n)).toEqual({ message: t.voteClosed })
  await expect.poll(() => voteStateOf(shownVote()!)).toBe('end')
  await world.database.rows('update vote set deleted_at = now() where id = 6')
  expect(await castVote(ballotFor(601), 1n)).toEqual({ message: t.noSuchVote })
  // A deleted vote ends up as `null` in the cache, not as an error.
  await expect.poll(() => shownVote()).toBeNull()
  // Ends the observation, so that the deleted vote is not refetched during later tests.
  leave()
})

test('the balance is refetched as soon as the network is back', async () => {
  await watch(1)
  const [total = 0, candy = 0] = shown(110)
  // The vote itself still reaches the server and is counted. Only its answer and the balance
  // cannot be loaded.
  isOffline = true
  network = loseAnswer
  expect(await castVote(ballotFor(110), 9n, noWait)).toEqual({ message: texts().voteInDoubt })
  const { queryKey } = walletSummaryProvider()
  // Waits until the refetch has failed. The old values must stay on screen until then, and the new
  // ones must come without another vote.
  await expect.poll(() => queryClient.getQueryState(queryKey)?.status).toBe('error')
  expect(shown(110)).toEqual([total, candy])
  isOffline = false
  await expect.poll(() => shown(110)).toEqual([total + 9, candy - 9])
})

test('a rejected session is refreshed once for the same request id, and reported', async () => {
  const reports = vi.spyOn(errorReporter, 'captureMessage')
  // `splice(0)` empties the recorded calls, so each use returns only the reports since the last
  // one.
  const recoveries = () =>
    reports.mock.calls
      .splice(0)
      .flatMap(([message, , details]) => (message === 'vote_auth_recovery' ? [details?.tags] : []))
  // Rejects the first request only. The second one, after the refresh, reaches the server with the
  // same id.
  network = (send) => (sent.length === 1 ? Promise.resolve(Response.json({}, { status: 401 })) : send())
  expect(await castVote(ballotFor(107), 2n)).toMatchObject({ receipt: { addedVoteTotal: 2 } })
  expect([sent.length, new Set(sent).size]).toEqual([2, 1])
  const recovered = ['refresh_started', 'refresh_succeeded'].map((phase) => ({ portal: 'vote', phase, status: '401' }))
  expect(recoveries()).toEqual(recovered)

  // Now the refresh succeeds but the repeated request is rejected as well, which adds the phase
  // `retry_failed` and asks the user to log in.
  network = async () => Response.json({}, { status: 401 })
  expect(await castVote(ballotFor(107), 3n)).toEqual({ message: texts().logInAgain })
  expect(recoveries()).toEqual([...recovered, { portal: 'vote', phase: 'retry_failed', status: '401' }])
})

test('an invalid response counts as a success', async () => {
  await watch(1)
  const [total = 0, candy = 0] = shown(108)
  // The vote is counted and its receipt keys are present, so `invokeVoting` accepts the response
  // despite the extra key. If applying it fails, `castVote` takes the amount, here 7, as the
  // receipt.
  network = async (send) => Response.json({ ...((await (await send()).json()) as object), surprise: true })
  expect(await castVote(ballotFor(108), 7n)).toMatchObject({ receipt: { addedVoteTotal: 7 } })
  await expect.poll(() => shown(108)).toEqual([total + 7, candy - 7])
})

test("a faulty gateway's response counts as lost", async () => {
  // All three have status 200 but none of the receipt keys, so they are handled like a lost
  // connection and the vote is sent again with the same id. Showing each outcome lets the next
  // round cast the same vote anew.
  for (const respond of [() => new Response(''), () => new Response('OK'), () => Response.json({ status: 'ok' })]) {
    sent = []
    network = async (send) => (sent.length === 1 ? respond() : send())
    expect(await castAndShow(ballotFor(108), 5n, noWait)).toMatchObject({ receipt: { addedVoteTotal: 5 } })
    expect([sent.length, new Set(sent).size]).toEqual([2, 1])
  }
})

test('a user does not pay for the vote of the user before', async () => {
  // Passed as `wait`, so the user changes between the first request and its retry. The retry stops
  // at `assertSignedInAs` before anything is sent.
  const someoneElseArrives = async () => {
    await signOut()
    await signIn('rich2@fans.test')
  }
  network = (send) => (sent.length === 1 ? cut() : send())
  const before = await onServer(109)
  expect(await castVote(ballotFor(109), 4n, someoneElseArrives)).toEqual({ message: texts().voteInDoubt })
  expect(sent).toHaveLength(1)
  // Compares the total alone, because the balance now belongs to the other user.
  expect((await onServer(109))[0]).toBe(before[0])
})

test('offline the outcome is known, unless an earlier attempt was sent', async () => {
  network = cut
  // This vote of 6 may have left the phone, so it stays in doubt even when repeated offline. The
  // vote of 7 is new and fails at once without a network, so it is known not to have been sent.
  expect(await castVote(ballotFor(103), 6n, noWait)).toEqual({ message: texts().voteInDoubt })
  vi.stubGlobal('navigator', { onLine: false })
  expect(await castVote(ballotFor(103), 6n, noWait)).toEqual({ message: texts().voteInDoubt })
  expect(await castVote(ballotFor(103), 7n, noWait)).toEqual({ message: texts().checkNetwork })
  expect(await castVote(ballotFor(301, 'pic'), 7n, noWait)).toEqual({ message: texts().checkNetwork })
  // An unsent picture vote must leave no entry behind, or it would block the next one.
  expect(localStorage.getItem('unsettled_votes')).toBe('[]')

  // Some phones report "offline" although there is a network.
  const clock = vi.spyOn(performance, 'now')
  // Each request seems to take 5 seconds, more than the 2 seconds within which an offline failure
  // counts as unsent. The outcome is therefore unknown.
  network = () => {
    clock.mockReturnValue(performance.now() + 5_000)
    return cut()
  }
  expect(await castVote(ballotFor(103), 9n, noWait)).toEqual({ message: texts().voteInDoubt })
  clock.mockRestore()
  vi.stubGlobal('navigator', { onLine: true })
})

test('a vote whose session cannot be refreshed was not sent', async () => {
  // The session has already expired when it is issued, so it must be refreshed before a vote can
  // go out, and `isOffline` cuts the token request. The normal life is restored first, so that the
  // later refresh yields a valid session.
  world.tokenLife = -10
  await signIn('rich@fans.test')
  world.tokenLife = 3_600
  isOffline = true
  const outcomes = [await castVote(ballotFor(103), 8n, noWait), await castVote(ballotFor(301, 'pic'), 8n, noWait)]
  isOffline = false
  expect(outcomes).toEqual([{ message: texts().checkNetwork }, { message: texts().checkNetwork }])
  // The failed picture vote has left nothing unsettled, so the same vote is sent and counted.
  expect(await castAndShow(ballotFor(301, 'pic'), 8n, noWait)).toMatchObject({ receipt: { addedVoteTotal: 8 } })
})

/** Until the server can no longer count a vote that was sent without a request id. */
function letMinutesPass() {
  // Moves the stored time back instead of the clock. There must be an unsettled vote in storage,
  // otherwise reading `sent_at` throws.
  const [vote] = JSON.parse(localStorage.getItem('unsettled_votes')!) as [{ sent_at: number }]
  localStorage.setItem('unsettled_votes', JSON.stringify([{ ...vote, sent_at: vote.sent_at - 150_000_000 }]))
}

test('in the picture portal a vote with an unknown outcome blocks the next one until it is known', async () => {
  await watch(3, 'pic')
  const ballot = ballotFor(301, 'pic')
  const [total = 0] = shown(301, 'pic')
  // Without a request id the vote is not sent again. It is found in the history instead, so one
  // request is enough for a receipt.
  network = loseAnswer
  expect(await castAndShow(ballot, 20n, noWait)).toMatchObject({ receipt: { addedVoteTotal: 20 } })
  expect(sent).toHaveLength(1)
  await expect.poll(() => shown(301, 'pic')[0]).toBe(total + 20)

  // The vote counts while its history cannot be loaded. The next attempt shows the notice.
  isOffline = true
  const waiting = { message: expect.stringMatching(/남은 시간: 02:\d\d/) as string }
  expect(await castVote(ballot, 21n, noWait)).toEqual(waiting)
  isOffline = false
  network = reach
  // The vote of 22 is not sent: the history shows that the 21 have counted, and the user has to
  // see this first.
  expect(await castAndShow(ballot, 22n, noWait)).toMatchObject({ notice: expect.stringContaining('21표') as string })

  // The vote never arrives, but the app cannot know that yet.
  network = cut
  expect(await castVote(ballot, 23n, noWait)).toEqual(waiting)
  network = reach
  expect(await castVote(ballot, 23n, noWait)).toEqual(waiting)
  // The votes of 20, 21 and 23 were sent once each. The second attempt at 23 was stopped before
  // the network.
  expect(sent).toHaveLength(3)
  letMinutesPass()
  // The time is over and the history does not contain the vote, so sending it again cannot charge
  // it twice.
  expect(await castAndShow(ballot, 23n, noWait)).toMatchObject({ receipt: { addedVoteTotal: 23 } })

  // The vote has counted, but its history still fails to load after the wait.
  isOffline = true
  network = loseAnswer
  expect(await castVote(ballot, 24n, noWait)).toEqual(waiting)
  letMinutesPass()
  network = reach
  // Even after the wait, nothing is sent while the history cannot be read, since the 24 may have
  // counted.
  expect(await castVote(ballot, 24n, noWait)).toEqual({ message: texts().earlierVoteUnchecked })
  isOffline = false
  expect(await castAndShow(ballot, 24n, noWait)).toMatchObject({ notice: expect.stringContaining('24표') as string })
  // 20 + 21 + 23 + 24 = 88. The 22 were never charged.
  expect((await onServer(301))[0]).toBe(total + 88)
})

test('in the picture portal the same vote is charged again only after the user has seen that the one before has counted', async () => {
  const ballot = ballotFor(302, 'pic')
  const [total = 0] = await onServer(302)
  const counted = { receipt: { addedVoteTotal: 5 } }
  // Each round charges 5 once, whether the answer arrives or not. The plain `castVote` does not
  // mark the vote as seen, so the notice comes twice. `castAndShow` does, which lets the next
  // round pay again.
  for (const respond of [reach, loseAnswer]) {
    network = respond
    expect(await castVote(ballot, 5n, noWait)).toMatchObject(counted)
    expect(await castVote(ballot, 5n)).toMatchObject({ notice: expect.stringContaining('5표') as string })
    expect(await castAndShow(ballot, 5n)).toMatchObject({ notice: expect.stringContaining('5표') as string })
  }
  expect((await onServer(302))[0]).toBe(total + 10)
})

test('the picture portal uses bonus candy first', () => {
  const split = ([bonus, amount]: [number | null, bigint]) => {
    const { bonusStarCandy, starCandy } = picVoteUsage(amount, bonus)
    return [bonusStarCandy, starCandy]
  }
  const cases: Array<[number | null, bigint]> = [
    [30, 50n],
    [80, 50n],
    [null, 50n],
  ]
  // With 30 bonus candies a vote of 50 takes all 30 and 20 star candies. With 80 it takes no star
  // candy, and an unknown bonus counts as none.
  expect(cases.map(split)).toEqual([
    [30n, 20n],
    [50n, 0n],
    [0n, 50n],
  ])
})
