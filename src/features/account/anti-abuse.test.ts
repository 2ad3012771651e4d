import { expect, test } from 'vitest'

import { BackendError } from '#/backend'

import { mapAntiAbuseError } from './anti-abuse'

const refused = (status: number, body: unknown) => new BackendError('PostgrestException', { status, body })
const details = { reason: 'signup_ip_quota' }

test.each<[string, unknown, channel: string | undefined]>([
  ['a limit of the database', refused(400, { code: 'P0001', message: 'RATE_LIMITED:ad_watch' }), 'ad_watch'],
  ['another refusal of the database', refused(400, { code: 'P0001', message: 'WALLET_INSUFFICIENT' }), undefined],
  ['a limit for each address', refused(429, { error: { code: 'RATE_LIMITED', details } }), 'signup'],
  ['a limit without details', refused(429, { error: { code: 'RATE_LIMITED' } }), ''],
  ['a limit in the older form', refused(429, { code: 'RATE_LIMITED', reason: 'attendance' }), 'attendance'],
  ['a crowd', refused(429, 'Too many requests'), undefined],
  ['a limit with another status', refused(400, { code: 'RATE_LIMITED', reason: 'signup' }), undefined],
  ['a fault of our own', new TypeError('RATE_LIMITED:signup'), undefined],
])('%s', (_, error, channel) => expect(mapAntiAbuseError(error)?.channel).toBe(channel))
