/*
 * Checks the pure text functions behind the amount field: formatting while typing, reading the
 * number back, placing the caret and filling in "use all". The language is shared state, so the
 * last test switches it and then sets it again.
 */
import { expect, test } from 'vitest'

import { setLanguage } from '#/l10n'

import { caretAfter, enteredAmount, formatAmountInput, maxAmount } from './amount'

test('formats an amount while the user types', () => {
  const cases = {
    '0': '',
    '0012': '12',
    '1234567': '1,234,567',
    '12a3': '123',
    '１２００': '1,200',
    '': '',
    '9223372036854775807': '9,223,372,036,854,775,807',
  }
  // The typed text stands on both sides, so that a failure names its case.
  for (const [typed, shown] of Object.entries(cases)) expect([typed, formatAmountInput(typed)]).toEqual([typed, shown])
  // One above 2^63 - 1, the largest amount accepted: the result is undefined, not a capped number.
  expect(formatAmountInput('9223372036854775808')).toBeUndefined()
  expect([enteredAmount('1,234'), enteredAmount('')]).toEqual([1234n, 0n])
})

test('the caret keeps its position between the digits', () => {
  // "|" is the caret: in the typed text, then in the formatted one.
  const cases = {
    '12345|': '12,345|',
    '12|345': '12|,345',
    '129|,345': '129|,345',
    '1|234': '1|,234',
    '|1234': '|1,234',
  }
  for (const [typed, expected] of Object.entries(cases)) {
    const text = typed.replace('|', '')
    const shown = formatAmountInput(text)!
    // For `12|345`, three digits lie behind the caret. Counting them back from the end of `12,345`
    // gives 3, and stepping before the comma gives 2.
    const caret = caretAfter(text, typed.indexOf('|'), shown)
    expect(`${shown.slice(0, caret)}|${shown.slice(caret)}`).toBe(expected)
  }
})

test('"use all" enters the balance, up to the limit of one vote', () => {
  expect([0n, 150n, 3_000_000_000n].map(maxAmount)).toEqual(['', '150', '2,147,483,647'])
})

test('uses the thousands separator of the language', async () => {
  await setLanguage('es')
  // The dot is dropped as a separator, not read as a decimal point.
  const shown = formatAmountInput('1.2345')!
  expect([shown, enteredAmount(shown), caretAfter('1.2345', 6, shown), maxAmount(128_450n)]).toEqual([
    '12.345',
    12_345n,
    6,
    '128.450',
  ])
  await setLanguage('ko')
})
