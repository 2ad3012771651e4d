/*
 * Pins down how strictly money responses are read: an unexpected key, a number in another notation
 * or an impossible time throws instead of being repaired. The key checks take whole objects, the
 * field parsers single values. The failing cases also match the message, because it tells which
 * check refused the value.
 */
import { describe, expect, it } from 'vitest'

import { formatDateTime } from '#/core/date-time'
import {
  ensureContractKeys,
  ensureExactContractKeys,
  parseRfc3339Timestamp,
  requireStrictInt,
  revenueValue,
  strictIntList,
  walletAmount,
} from '#/core/money'

describe('responses about money', () => {
  it('reject any other set of keys and name the keys received', () => {
    const page = { total_count: '0', items: [] }
    // `toBe` holds because the same object is returned, and its keys may come in another order.
    expect(ensureExactContractKeys(page, ['items', 'total_count'])).toBe(page)
    expect(() => ensureExactContractKeys({ ...page, extra: null }, ['items', 'total_count'])).toThrow(
      'Contract keys differ: expected {items, total_count}, got {total_count, items, extra}',
    )
    expect(ensureContractKeys({ a: 1 }, ['a'], ['b'])).toEqual({ a: 1, b: null })
    expect(() => ensureContractKeys({ b: 1 }, ['a'], ['b'])).toThrow(
      'Contract keys differ: required {a}, optional {b}, got {b}',
    )
  })

  it('contain amounts of any size as decimal text', () => {
    const huge = '123456789012345678901234567890'
    expect(walletAmount.toJson(walletAmount.fromJson(huge))).toBe(huge)
    expect(walletAmount.fromJson('-0010')).toBe(-10n)
    // Without the `m` flag `$` matches only at the very end, so a trailing line break fails. The
    // number 5 fails because only text is accepted.
    for (const wrong of ['+5', '5.0', '1e3', ' 5', '5\n', '', 5, null]) {
      expect(() => walletAmount.fromJson(wrong)).toThrow('Wallet amount must be a decimal string')
    }
    expect(revenueValue.fromJson('1.50')).toBe(1.5)
    for (const wrong of ['1.', '.5', '-1', '1,5', 1.5]) {
      expect(() => revenueValue.fromJson(wrong)).toThrow('Purchase revenue value must be a decimal string')
    }
  })

  it('accept integers only', () => {
    expect(strictIntList.fromJson([1, 2])).toEqual([1, 2])
    expect(() => strictIntList.fromJson([1, 2.5])).toThrow(
      'list item must be an integer without a fractional part, got 2.5',
    )
    expect(() => requireStrictInt('12', 'home_creative.banner_id')).toThrow('home_creative.banner_id must be')
  })

  // Digits past the sixth are cut, not rounded: .1234567 gives 123456 microseconds. The offset
  // +23:59 takes 1439 minutes from midnight, which lands at 00:01 the day before.
  it.each([
    ['2024-02-29T00:00:00Z', '2024-02-29T00:00:00.000Z'],
    ['2025-01-01T09:00:00.1234567+09:00', '2025-01-01T00:00:00.123456Z'],
    ['2025-01-01T00:00:00+23:59', '2024-12-31T00:01:00.000Z'],
  ])('parse the event time %s', (written, time) => {
    expect(formatDateTime(parseRfc3339Timestamp(written))).toBe(time)
  })

  // The calendar is checked before the offset, so February 30 with +25:00 gets the calendar
  // message. Hour 24 rolls over to the next day and no longer matches its own text.
  it.each([
    [null, 'value must be an RFC3339 timestamp string, got null'],
    ['2025-01-01T00:00:00', 'value must be an RFC3339 timestamp with an explicit UTC offset, got 2025-01-01T00:00:00'],
    ['2025-01-01T00:00:00z', 'explicit UTC offset'],
    ['2025-02-29T00:00:00Z', 'value is not a valid calendar timestamp'],
    ['2025-01-01T24:00:00Z', 'value is not a valid calendar timestamp'],
    ['2025-02-30T00:00:00+25:00', 'value is not a valid calendar timestamp'],
    ['2025-01-01T00:00:00+24:00', 'value has an out-of-range UTC offset'],
    ['2025-01-01T00:00:00+09:60', 'value has an out-of-range UTC offset'],
  ])('reject the event time %s', (written, message) => {
    expect(() => parseRfc3339Timestamp(written)).toThrow(message)
  })
})
