/*
 * Runs the ad functions against a test world, from the claim to the candy in the wallet. A reward
 * starts with `ad-reward-claim` or `ad-shortform-issue`, and is settled by a callback of the fake
 * network or of the viewer. The tests share the world and its database, so wallets, quotas and
 * pending rewards carry over, and the expected balances depend on the seed and on the tests that
 * ran before.
 */
import { randomUUID } from 'node:crypto'

import type { SupabaseClient } from '@supabase/supabase-js'
import { expect, it } from 'vitest'

import { AdmobClaimModel, AdRewardStatusModel, InternalShortformViewResponse } from '#/models/ad-reward'

import { users } from '../seed/users'
import { clientOf, invoke, openTestWorld } from '../testing'

const world = await openTestWorld()
const [poor, rich, longtime] = await Promise.all([
  clientOf(world, 'poor@fans.test'),
  clientOf(world, 'rich@fans.test'),
  clientOf(world, 'longtime@fans.test'),
])

/** Makes the fake ad network call our server. */
const network = (what: 'watched' | 'missions', body: object) =>
  world.fetch(new Request(`http://local/fakes/adverts/${what}`, { method: 'POST', body: JSON.stringify(body) }))

/**
 * Claims an AdMob ad for the client, and returns the token with a function that reads the state of
 * that reward. The request id is new on each call, so that each call asks for a reward of its own.
 */
async function claimAs(client: SupabaseClient) {
  const request = { platform: 'android', placement_id: 'unit', client_request_id: randomUUID() }
  const claim = AdmobClaimModel.fromJson(
    (await invoke(client, 'ad-reward-claim', { channel: 'ADMOB', ...request })).body,
  )
  const { type: p_reference_type, id: p_reference_id } = claim.reference
  // Another reader can be passed to check that the reward stays hidden from other users.
  const status = (reader = client) => reader.rpc('get_ad_reward_status', { p_reference_type, p_reference_id })
  return { token: claim.signedToken, status }
}

it('grants candy for an ad once, on the callback of its network, and shows the reward only to its owner', async () => {
  const { token, status } = await claimAs(poor)
  expect((await status()).data).toMatchObject({ state: 'PENDING', grant: null })
  // Three callbacks at once for one claim may add only 1 candy, as networks repeat their
  // callbacks.
  await Promise.all([1, 2, 3].map(() => network('watched', { claim: token })))
  expect(AdRewardStatusModel.fromJson((await status()).data)).toMatchObject({
    state: 'GRANTED',
    grant: { currency: 'COTTON_CANDY', amount: 1n },
    wallet: { cotton: 1n, cottonExpiringAmount: 1n },
  })
  expect((await status(rich)).error).toBeTruthy()

  const invalid = await claimAs(poor)
  await network('watched', { claim: invalid.token, isValid: false })
  // A later valid report does not revive a denied reward. The balance of 1 is the candy from the
  // first claim.
  await network('watched', { claim: invalid.token })
  expect((await invalid.status()).data).toMatchObject({ state: 'DENIED', grant: null, wallet: { cotton: '1' } })
  // The report is well formed and names a real claim but lacks a signature, so only the signature
  // check can refuse it.
  const unsigned = { report: Buffer.from(JSON.stringify({ claim: token, isValid: true })).toString('base64url') }
  expect((await invoke(poor, 'callback-ad-network', unsigned)).status).toBe(403)
})

/** Candy for a film is granted no sooner than it can have ended. */
const skipFilms = () =>
  world.database.rows("update ad_rewards set created_at = created_at - length where state = 'PENDING'")

it('grants candy for a short film to its viewer once, and repeats the response', async () => {
  const { body: issue } = await invoke(rich, 'ad-shortform-issue')
  const film = await world.fetch(new Request(issue.ad.video_url))
  expect(await film.text()).toContain('#EXTM3U')
  const view = (client: SupabaseClient, token: string) => invoke(client, 'callback-ad-shortform-view', { token })
  // Each refusal tests one check: a token of another user, a token for the link, a token for the
  // network, and a film that cannot have ended yet. None of them settles the reward, so the same
  // token still works below.
  expect((await view(poor, issue.tokens.view_token)).status).toBe(403)
  expect((await view(rich, issue.tokens.more_token)).status).toBe(400)
  expect((await view(rich, (await claimAs(rich)).token)).status).toBe(400)
  expect((await view(rich, issue.tokens.view_token)).status).toBe(425)
  await skipFilms()
  // The second call starts after the first has finished. Both must report 1 candy added and a
  // balance of 46, not 47.
  const responses = [await view(rich, issue.tokens.view_token), await view(rich, issue.tokens.view_token)]
  for (const { body } of responses) {
    expect(InternalShortformViewResponse.fromJson(body)).toMatchObject({
      ok: true,
      rewardAdded: 1,
      impressionId: issue.impression_id,
      reward: { state: 'GRANTED', wallet: { cotton: 46n } },
    })
  }
})

it('rejects a claim when the hourly quota of the network is used up', async () => {
  const { body } = await invoke(longtime, 'check-ads-count?platform=admob&os=android')
  // Only the hourly limit is reached, 10 of 10, while the day stands at 10 of 120.
  const counts = { limits: { admob: { hourly: 10, daily: 120 } }, counts: { admob: { hourly: 10, daily: 10 } } }
  expect(body).toMatchObject({ allowed: false, ...counts })
  expect(Date.parse(body.nextAvailableTime) - Date.now()).toBeGreaterThan(50 * 60_000)
  const request = { channel: 'ADMOB', platform: 'android', placement_id: 'unit', client_request_id: randomUUID() }
  const rejected = await invoke(longtime, 'ad-reward-claim', request)
  expect(rejected).toMatchObject({ status: 429, body: { code: 'RATE_LIMITED', reason: 'ad_watch_ip_quota' } })
  // Quotas are kept per network, so the same user may still watch an ad from Pangle.
  expect((await invoke(longtime, 'check-ads-count?platform=pangle&os=android')).body.allowed).toBe(true)
})

it('grants no more than the hourly quota, even if more ads were claimed before and end concurrently', async () => {
  const haneul = await clientOf(world, 'haneul@fans.test')
  const cotton = async () => Number((await haneul.rpc('get_wallet_summary')).data.cotton)
  const before = await cotton()
  // Fifteen of each kind, to go beyond the hourly limit of 10. All can be issued, so the limit has
  // to hold when they are settled.
  const attempts = Array.from({ length: 15 })
  const films = await Promise.all(attempts.map(() => invoke(haneul, 'ad-shortform-issue')))
  const claims = await Promise.all(attempts.map(() => claimAs(haneul)))
  await skipFilms()
  const views = await Promise.all(
    films.map(({ body }) => invoke(haneul, 'callback-ad-shortform-view', { token: body.tokens.view_token })),
  )
  await Promise.all(claims.map(({ token }) => network('watched', { claim: token })))
  expect(views.filter(({ body }) => body.ok)).toHaveLength(10)
  // Films and network ads have separate quotas: 10 of each at 1 candy make 20.
  expect(await cotton()).toBe(before + 20)
})

it('grants what an offerwall reports for a mission', async () => {
  const bonus = async () => Number((await poor.rpc('get_wallet_summary')).data.bonus)
  expect(await bonus()).toBe(0)
  // Missions pay bonus candy, not cotton candy, and name the user directly because there is no
  // claim.
  await network('missions', { network: 'tapjoy', userId: users.poor.id, amount: 30 })
  expect(await bonus()).toBe(30)
})
