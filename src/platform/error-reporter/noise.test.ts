import { expect, test } from 'vitest'

import { describeException } from './exception'
import { isReportNoise, isWorthSending, keepSampledEvent } from './noise'

test.each([
  ['SocketException', 'reset by peer', true],
  ['FormatException', 'SocketException: reset', false],
  ['FunctionException', 'ACCOUNT_DELETED', true],
  ['FunctionException', '(statusCode: 409)', false],
  ['String', '광고 로드 시간 초과: 30', true],
  ['PlatformException', 'already_active', false],
  ['PlatformException', 'already_active: Image picker is already active', true],
  ['AuthApiException', 'Invalid Refresh Token', true],
  ['AuthApiException', 'statuscode: 429', false],
  ['PostgrestException', 'new row violates row-level security policy', true],
])('%s "%s" is noise: %s', (type, value, isNoise) => {
  expect(isReportNoise(type, value, true, [])).toBe(isNoise)
  expect(isReportNoise(type, value, false, [])).toBe(true)
})

test('one in ten hangs in third-party code is sent, chosen by its id', () => {
  const ids = Array.from({ length: 2_000 }, (_, index) => index.toString(16).padStart(32, '0'))
  const hang = (id: string, name: string, inApp: boolean) =>
    isWorthSending({ type: 'ApplicationNotResponding', value: '', frames: [{ function: name, inApp }] }, true, id)
  const sent = ids.filter((id) => hang(id, 'poll', false))
  expect(sent).toEqual(ids.filter(keepSampledEvent))
  expect(sent.length / ids.length).toBeCloseTo(0.1, 1)
  expect(ids.every((id) => hang(id, 'poll', true) && !hang(id, 'TJPlacement.show', true))).toBe(true)
})

test('errors are described by the type names of the filter', () => {
  expect(describeException(new TypeError('Failed to fetch')).type).toBe('ClientException')
  expect(describeException('광고 로드 실패')).toMatchObject({ type: 'String', value: '광고 로드 실패' })
  const { type, value, frames } = describeException(new RangeError('too far'))
  expect([type, value, frames[0]?.inApp]).toEqual(['RangeError', 'RangeError: too far', true])
})
