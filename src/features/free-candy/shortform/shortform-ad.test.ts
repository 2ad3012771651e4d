/*
 * Takes a shortform ad through issue, view report and reward against one test backend that is
 * opened once for the file. Faults come from two places: flags on the simulated network, which
 * stay set until a test resets them, and a fetch spy that replaces a single response. Rewards are
 * checked through the receipt in the last overlay entry or through the wallet balance. The two
 * tables at the start cover the pure URL functions, which need neither a user nor a network.
 */
import { expect, test, vi } from 'vitest'

import { rpc } from '#/backend'
import { openTestBackend, signInAs } from '#/backend/testing'
import { InternalShortformViewResponse } from '#/models/ad-reward'
import { WalletSummaryModel } from '#/models/wallet-summary'
import { overlaysProvider } from '#/navigation'

import { classifyCtaDestination } from './cta-link'
import { issueShortformAd, reportMoreClick, type ShortformAd } from './shortform-ad'
import { rewriteVideoUrlIfNeeded } from './video-url'
import { reportUnsentViews, reportView } from './view-reports'
import { retryViewReport, handleViewResult } from './view-result'

const { world, network } = await openTestBackend()
const context = {
  adPlatform: 'internal-shortform',
  adSource: 'internal',
  adUnitName: null,
  adCategory: '',
  rewardAmount: 1,
} as const
/**
 * Gives undefined while there is no overlay, so expect.poll can keep trying until the receipt
 * appears.
 */
const lastReceipt = () =>
  (overlaysProvider.getState().entries.at(-1)?.args as { receipt: unknown } | undefined)?.receipt
/**
 * Matches by ending, so "shortform-view" finds the requests to callback-ad-shortform-view.
 */
const sent = (name: string) => network.requests.filter((request) => request.endsWith(name)).length

/** Moves the start into the past: the server rejects a view that is shorter than the video. */
const playToEnd = ({ reference }: ShortformAd) =>
  world.database.rows('update ad_rewards set created_at = created_at - length where id = $1', [reference.id])

async function watchAd() {
  const watched = await issueShortformAd()
  await playToEnd(watched)
  return watched
}

/**
 * Has letters of both cases: the impressionId pattern ignores case, and the rewritten URL keeps
 * the id as it was.
 */
const videoId = '9B2D4F60-1A7C-4e3b-8f00-00000000000a'
const playlist = (id: string) => `http://127.0.0.1:54321/fakes/films/quorvi/videos/output/${id}/master.m3u8`

// The query and fragment are cut first. In an "ads/" path a name that looks like an impression id
// wins over the file name, so "cut" is ignored; without such a name the last one counts, here "b".
// In a playlist path the id ends at the first dot, so "spring.1" gives "spring". With no id the
// URL stays as it is.
test.each([
  [null, ''],
  [`ads/${videoId}.mp4?size=large`, playlist(videoId)],
  [`https://cdn.example/x/ads/${videoId}/cut.mp4#t=3`, playlist(videoId)],
  ['x/ads/a/b.mp4', playlist('b')],
  ['https://cdn.example/videos/output/spring.1/play.m3u8', playlist('spring')],
  ['https://cdn.example/videos/output/', 'https://cdn.example/videos/output/'],
  ['https://cdn.example/film.m3u8?key=1', 'https://cdn.example/film.m3u8?key=1'],
])('the video at %s is played from %s', (url, played) => {
  expect(rewriteVideoUrlIfNeeded(url)).toBe(played)
})

// The host decides, in any letter case: youtube.com in the query of another site is still "web".
test.each([
  ['https://m.youtube.com/watch?v=1', 'youtube'],
  ['https://WWW.Instagram.com/p/1', 'instagram'],
  ['https://play.google.com/store/apps', 'store'],
  ['https://tickets.example/?from=youtube.com', 'web'],
  ['mailto:tickets', null],
])('the link %s is classified as %s', (url, destination) => {
  expect(classifyCtaDestination(url)).toBe(destination)
})

test('an ad is rewarded once if the response is lost and the repeated report rejected, and only for its own user', async () => {
  await signInAs('rich@fans.test')
  const watched = await watchAd()
  network.losesAnswerOf = 'shortform-view'
  await expect(reportView(watched)).rejects.toMatchObject({ kind: 'NetworkError' })
  delete network.losesAnswerOf
  // Replaces only the next response. Later requests, such as those for the reward's status, reach
  // the test backend again.
  vi.spyOn(globalThis, 'fetch').mockResolvedValueOnce(Response.json({ message: 'Used before' }, { status: 409 }))
  await retryViewReport(watched, context)
  // The rejected repeat yields no response to show, so this receipt comes from tracking the
  // reward. A balance of 46 after a grant of 1 means that the account had 45 before.
  const items = [{ currency: 'COTTON_CANDY', grantedAmount: 1n, balanceAfter: 46n }]
  await expect.poll(lastReceipt).toMatchObject({ items })
  expect(await reportMoreClick(watched)).toBe(true)

  const other = await issueShortformAd()
  await signInAs('poor@fans.test')
  // The owner is compared before the request is made, so the token of one user is not sent in the
  // session of another.
  await expect(reportView(other)).rejects.toThrow('owner changed')
  // The count stays at 1, from the click on the first ad: the second click returns false before it
  // sends anything.
  expect([await reportMoreClick(other), sent('shortform-more')]).toEqual([false, 1])
})

test('a view that the server rejects as too early is reported again and rewarded', async () => {
  await signInAs('rich2@fans.test')
  const watched = await issueShortformAd()
  // A baseline is needed because the previous test has already reported views.
  const reports = sent('shortform-view')
  const retry = retryViewReport(watched, context)
  // The first report must go out before playToEnd moves the start. Otherwise it would be accepted
  // and the repetition would not be tested.
  await expect.poll(() => sent('shortform-view')).toBe(reports + 1)
  await playToEnd(watched)
  await retry
  await expect.poll(lastReceipt).toMatchObject({ items: [{ currency: 'COTTON_CANDY', grantedAmount: 1n }] })
})

test('shows the reward of an older server, which sends only the amount', async () => {
  await signInAs('rich@fans.test')
  const watched = await issueShortformAd()
  const response = { ok: true, reward_added: 30, impression_id: watched.reference.id, new_bonus: 120 }
  // Not awaited, because handleViewResult also waits for the receipt dialog's promise. The
  // response has no reward object, so the receipt is built from reward_added and new_bonus.
  void handleViewResult(watched, InternalShortformViewResponse.fromJson(response), context)
  const items = [{ currency: 'BONUS_STAR_CANDY', grantedAmount: 30n, balanceAfter: 120n }]
  await expect.poll(lastReceipt).toMatchObject({ items })
})

test('a view that could not be reported is rewarded at the next sign-in of its user', async () => {
  await signInAs('haneul@fans.test')
  const candy = async () => WalletSummaryModel.fromJson(await rpc('get_wallet_summary')).cotton
  const [watched, before] = [await watchAd(), await candy()]
  network.isCut = true
  await expect(reportView(watched)).rejects.toMatchObject({ kind: 'NetworkError' })
  network.isCut = false
  // Neither response of a faulty gateway means that the server has the report.
  for (const status of [200, 403]) {
    vi.spyOn(globalThis, 'fetch').mockResolvedValueOnce(new Response('', { status }))
    await expect(reportView(watched)).rejects.toThrow()
    expect(localStorage.getItem('watched_films')).toContain(watched.reference.id)
  }
  await signInAs('poor@fans.test')
  vi.stubGlobal('document', new EventTarget())
  // Registers the sign-in listener that the rest of the test relies on. It sends nothing yet,
  // since the stored report belongs to another user.
  await reportUnsentViews()
  expect(localStorage.getItem('watched_films')).toContain(watched.reference.id)
  await signInAs('haneul@fans.test')
  await expect.poll(() => localStorage.getItem('watched_films')).not.toContain(watched.reference.id)
  // The entry disappears only after the server has responded, so the balance can be read now. Four
  // attempts have added one candy.
  expect(await candy()).toBe(before + 1n)
})
