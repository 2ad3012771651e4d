import { expect, test } from 'vitest'

import { BackendError } from '#/backend'

import { AntiAbuseException, AntiAbusePermissionException, mapAntiAbuseError } from './anti-abuse'

const refused = (status: number, body: unknown) => new BackendError('PostgrestException', { status, body })

const limited = (channel: string, code: 'P0001' | 'RATE_LIMITED') => new AntiAbuseException(channel, code)
const details = { reason: 'signup_ip_quota' }

test.each<[string, unknown, ReturnType<typeof mapAntiAbuseError>]>([
  [
    'a limit of the database',
    refused(400, { code: 'P0001', message: 'RATE_LIMITED:ad_watch' }),
    limited('ad_watch', 'P0001'),
  ],
  ['another refusal of the database', refused(400, { code: 'P0001', message: 'WALLET_INSUFFICIENT_BALANCE' }), null],
  [
    'a missing permission',
    refused(403, { code: '42501', message: 'permission denied: vote.create' }),
    new AntiAbusePermissionException('vote.create'),
  ],
  [
    'a permission without a name',
    refused(403, { code: '42501', message: 'new row violates' }),
    new AntiAbusePermissionException(null),
  ],
  [
    'a limit for each address',
    refused(429, { error: { code: 'RATE_LIMITED', details } }),
    limited('signup', 'RATE_LIMITED'),
  ],
  ['a limit without details', refused(429, { error: { code: 'RATE_LIMITED' } }), limited('', 'RATE_LIMITED')],
  [
    'a limit in the older form',
    refused(429, { code: 'RATE_LIMITED', reason: 'attendance' }),
    limited('attendance', 'RATE_LIMITED'),
  ],
  ['a crowd', refused(429, 'Too many requests'), null],
  ['a limit with another status', refused(400, { code: 'RATE_LIMITED', reason: 'signup' }), null],
  ['a fault of our own', new TypeError('RATE_LIMITED:signup'), null],
])('%s', (_, error, expected) => expect(mapAntiAbuseError(error)).toEqual(expected))
