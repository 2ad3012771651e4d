/*
 * Tests the parsers of responses about money, and the receipts and banners derived from them.
 * Valid responses are built once as shared constants; each rejection case copies one and changes a
 * single detail, so the expected message can only come from that change. Changing a constant
 * therefore affects many tests, including the sums expected in the receipt.
 */
import { describe, expect, it } from 'vitest'

import type { JsonObject } from '#/core/json'
import type { Field } from '#/core/record'
import { AdRewardStatusModel, InternalShortformViewResponse, PangleClaimModel } from '#/models/ad-reward'
import { candyRewardReceipt, receiptOfPurchase } from '#/models/candy-receipt'
import { readPaymentBreakdown } from '#/models/payment-breakdown'
import { ActivePromotionCampaignsModel, homeBannerCampaigns } from '#/models/promotion-campaigns'
import { ActivePromotionCampaignsV2Model, checkSurface } from '#/models/promotion-campaigns-v2'
import { PurchaseSettlementResultModel } from '#/models/purchase-settlement'
import { VoteTransactionResultModel } from '#/models/vote-transaction'
import { WalletSummaryModel } from '#/models/wallet-summary'

/**
 * Has milliseconds and a "Z" because the round trip compares text: the same instant written
 * differently would come back changed.
 */
const time = '2025-05-01T00:00:00.000Z'
const wallet = {
  contract_version: 'wallet.v1',
  star: '10',
  bonus: '0',
  cotton: '5',
  cotton_expiring_amount: '5',
  cotton_next_expires_at: null,
  snapshot_at: time,
}
/**
 * The 5 is added to the 10 of `base_bonus_amount` in the purchase receipt.
 */
const promotion = {
  resolution_id: 'r1',
  state: 'GRANTED',
  campaign_version_id: 'v1',
  promo_bonus_amount: '5',
  domain_code: null,
}
const settlement = {
  contract_version: 'wallet.v1',
  operation_id: 'o1',
  replayed: false,
  base_star_amount: '100',
  base_bonus_amount: '10',
  promotion,
  wallet,
}
/**
 * The mixture of camel case and snake case is part of the response, and the round trip would fail
 * if a key were renamed.
 */
const vote = {
  operation_id: 'o1',
  replayed: false,
  votePickId: 3,
  updatedVoteTotal: 1200,
  addedVoteTotal: 2,
  updatedAt: time,
  usage: { cotton_candy_usage: '2', star_candy_bonus_usage: '0', star_candy_usage: '0' },
  wallet,
}
/**
 * The spaces around the title are deliberate input: they have to survive parsing and serialising.
 */
const creative = {
  banner_id: 7,
  title: { ko: ' 봄 ' },
  image: { en: 'a.png' },
  thumbnail: null,
  link: null,
  duration: 3000,
}
/**
 * The fields that both versions of the campaign response share.
 */
const anyCampaign = {
  campaign_id: 'c1',
  campaign_version_id: 'v1',
  code: 'SPRING',
  display_name: { ko: '봄' },
  home_creative: creative,
}
const campaign = {
  ...anyCampaign,
  multiplier_tenths: 15,
  event_starts_at: time,
  event_ends_at: '2025-05-02T00:00:00.000Z',
  repeat_iso_dows: [1, 3, 5],
}
/**
 * `total_count` stays "1" however many items are passed; a page of four campaigns below is parsed
 * all the same.
 */
const pageOf = (...items: JsonObject[]) => ({
  items,
  total_count: '1',
  next_cursor: null,
  snapshot_at: time,
  campaign_owned_home_banner_ids: [],
})
const status = {
  reference: { type: 'ADMOB_CLAIM', id: 'c1' },
  state: 'GRANTED',
  grant: { id: 'g1', currency: 'COTTON_CANDY', amount: '5', granted_at: time, expires_at: time },
  wallet,
  snapshot_at: time,
}
const view = { ok: true, reward_added: 1, impression_id: 'i1', new_bonus: null, reward: status }

/**
 * The purchase has `currency` and `value` added here, while later tests use it without them, so
 * both forms are covered.
 */
const responses: [Field<unknown>, JsonObject][] = [
  [WalletSummaryModel, wallet],
  [PurchaseSettlementResultModel, { ...settlement, currency: 'KRW', value: '12.5' }],
  [VoteTransactionResultModel, vote],
  [ActivePromotionCampaignsV2Model, pageOf(campaign)],
  [AdRewardStatusModel, status],
  [InternalShortformViewResponse, view],
]

describe('responses about money', () => {
  it.each(responses)('are serialised as they were received (%#)', (model, response) => {
    expect(model.toJson(model.fromJson(response))).toEqual(response)
  })

  // The last column is a part of the message, since `toThrow` with a string looks for a substring.
  // The two nested ad reward cases differ on purpose: an extra key in `grant` ends in the general
  // message, but the view response parses `reward` in its own `prepare`, which keeps the message
  // that lists the keys.
  it.each<[string, Field<unknown>, JsonObject, string]>([
    [
      'an extra key',
      WalletSummaryModel,
      { ...wallet, gold: '1' },
      'Contract keys differ: expected {contract_version, star, bonus, cotton, cotton_expiring_amount, cotton_next_expires_at, snapshot_at}, got {contract_version, star, bonus, cotton, cotton_expiring_amount, cotton_next_expires_at, snapshot_at, gold}',
    ],
    ['an extra nested key', VoteTransactionResultModel, { ...vote, wallet: { ...wallet, gold: '1' } }, '"wallet"'],
    ['an amount as a number', VoteTransactionResultModel, { ...vote, wallet: { ...wallet, star: 1 } }, '"star"'],
    [
      'another contract version',
      PurchaseSettlementResultModel,
      { ...settlement, contract_version: 'wallet.v2' },
      'Unsupported purchase contract_version',
    ],
    [
      'no promotion',
      PurchaseSettlementResultModel,
      { ...settlement, promotion: null },
      'Canonical promotion must be an object',
    ],
    [
      'an unknown state',
      PurchaseSettlementResultModel,
      { ...settlement, promotion: { ...promotion, state: 'granted' } },
      'Unknown purchase promotion state: granted',
    ],
    [
      'a promotion without its reason',
      PurchaseSettlementResultModel,
      { ...settlement, promotion: { ...promotion, state: 'PENDING_TIME' } },
      'PENDING_TIME requires PROMO_REVIEW_REQUIRED',
    ],
    [
      'an amount in a promotion that is not granted',
      PurchaseSettlementResultModel,
      { ...settlement, promotion: { ...promotion, state: 'REJECTED' } },
      'Only GRANTED may carry promotion amount',
    ],
    [
      'an invalid nested grant',
      AdRewardStatusModel,
      { ...status, grant: { ...status.grant, extra: 1 } },
      'Invalid ad reward contract',
    ],
    [
      'wrong keys in a nested status',
      InternalShortformViewResponse,
      { ...view, reward: { ...status, extra: 1 } },
      'Contract keys differ: expected {reference, state, grant, wallet, snapshot_at}',
    ],
    [
      'a claim of another network',
      PangleClaimModel,
      { reference: status.reference, platform: 'android', signed_token: 't', expires_at: time },
      'Expected PANGLE_CLAIM reference',
    ],
  ])('are rejected for %s', (_, model, response, message) => {
    expect(() => model.fromJson(response)).toThrow(message)
  })
})

describe('campaigns', () => {
  // The weekday cases fix the order of the checks, which go day by day. In [3, 9, 2] the 9 is out
  // of range before the 2 breaks the order; in [5, 3, 9] the 3 breaks the order before the 9 is
  // reached. The end at 09:00+09:00 is midnight UTC, equal to the start, so an event of zero
  // length is rejected too.
  it.each([
    [{ multiplier_tenths: 31 }, 'multiplier_tenths must be within 11..30, got 31'],
    [{ repeat_iso_dows: [] }, 'repeat_iso_dows must not be empty'],
    [{ repeat_iso_dows: [3, 9, 2] }, 'repeat_iso_dows must be within 1..7, got [3, 9, 2]'],
    [{ repeat_iso_dows: [5, 3, 9] }, 'repeat_iso_dows must be unique and sorted ascending, got [5, 3, 9]'],
    [
      { event_ends_at: '2025-05-01T09:00:00+09:00' },
      'event_starts_at must be before event_ends_at, got 2025-05-01 00:00:00.000Z >= 2025-05-01 00:00:00.000Z',
    ],
    [{ home_creative: { ...creative, banner_id: 7.5 } }, 'home_creative.banner_id must be an integer'],
  ])('are rejected for %j', (change, message) => {
    expect(() => ActivePromotionCampaignsV2Model.fromJson(pageOf({ ...campaign, ...change }))).toThrow(message)
  })

  it('of the payment badge must not contain a banner', () => {
    const page = ActivePromotionCampaignsV2Model.fromJson(pageOf(campaign))
    // Parsing does not know for which surface a page was requested, so the same page passes for
    // one and fails for the other.
    expect(() => checkSurface(page, 'HOME')).not.toThrow()
    expect(() => checkSurface(page, 'PAYMENT_BADGE')).toThrow('must not carry home_creative, got campaign c1')
    // An empty object counts as having no banner.
    const bare = ActivePromotionCampaignsV2Model.fromJson(pageOf({ ...campaign, home_creative: {} }))
    expect(() => checkSurface(bare, 'PAYMENT_BADGE')).not.toThrow()
  })

  it('show a home banner if it is enabled and has a title and an image for the language', () => {
    const first = {
      ...anyCampaign,
      extra_bonus_bps: 500,
      window_starts_at: time,
      window_ends_at: time,
      show_in_store: true,
      show_home_banner: true,
    }
    // In order: a complete campaign, a disabled one, one whose only image is Japanese, and one
    // without a banner.
    const { items } = ActivePromotionCampaignsModel.fromJson(
      pageOf(
        first,
        { ...first, show_home_banner: false },
        { ...first, home_creative: { ...creative, image: { ja: 'a.png' } } },
        { ...first, home_creative: {} },
      ),
    )
    // The first campaign has no French image or title, so it is found through a fallback to other
    // languages. A lone Japanese image is no such fallback for French, but it does count for "ja",
    // which gives two.
    expect(homeBannerCampaigns(items, 'fr')).toEqual([items[0]])
    expect(homeBannerCampaigns(items, 'ja')).toHaveLength(2)
  })
})

describe('the receipt of a purchase', () => {
  const bought = PurchaseSettlementResultModel.fromJson(settlement)

  it('has an item for each currency and the sources of the bonus', () => {
    // The bonus is 10 + 5 = 15. `balanceAfter` is copied from the wallet in the response, not
    // calculated, hence 0 after a grant of 15.
    expect(receiptOfPurchase(bought)).toEqual({
      id: 'PURCHASE:o1',
      items: [
        { currency: 'STAR_CANDY', grantedAmount: 100n, balanceAfter: 10n, parts: [] },
        {
          currency: 'BONUS_STAR_CANDY',
          grantedAmount: 15n,
          balanceAfter: 0n,
          parts: [
            { kind: 'productBonus', amount: 10n },
            { kind: 'eventBonus', amount: 5n },
          ],
        },
      ],
    })
  })

  it('is undefined for a replayed response, unless our own retry caused the replay', () => {
    expect(receiptOfPurchase({ ...bought, replayed: true })).toBeUndefined()
    expect(receiptOfPurchase({ ...bought, replayed: true, replayCausedByRetry: true })).toBeDefined()
    // With the event bonus the sum would still be positive, -1 + 5 = 4, so this proves that each
    // amount is checked before adding.
    expect(receiptOfPurchase({ ...bought, baseBonusAmount: -1n })).toBeUndefined()
  })

  it('must add up', () => {
    // 4 + 5 = 9, one less than the granted 10.
    const parts = [4n, 5n].map((amount) => ({ kind: 'eventBonus' as const, amount }))
    const item = { currency: 'STAR_CANDY' as const, grantedAmount: 10n, parts }
    expect(() => candyRewardReceipt('AD:1', [item])).toThrow('must sum to grantedAmount')
    expect(() => candyRewardReceipt('AD:1', [])).toThrow('items must not be empty')
  })
})

it('parses payment counts from text or a number, and rejects inexact values', () => {
  // Leading zeros are accepted in the count, which becomes 12n. The revenue stays text, so its
  // last zero is kept.
  const row = { key: 'android', pay_cnt: '00012', revenue_usd: '-12.30' }
  expect(readPaymentBreakdown([row])).toEqual([{ key: 'android', payCount: 12n, revenueUsd: '-12.30' }])
  // Each entry spoils one field of the valid row. "012" shows that revenue, unlike the count, must
  // not have leading zeros.
  for (const wrong of [{ pay_cnt: 12.5 }, { pay_cnt: -1 }, { pay_cnt: null }, { revenue_usd: '012' }, { key: '' }]) {
    expect(() => readPaymentBreakdown([{ ...row, ...wrong }])).toThrow('Payment breakdown')
  }
})
