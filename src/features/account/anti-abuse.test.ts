/*
 * Feeds backend errors of several shapes to `mapAntiAbuseError` and compares the channel it finds.
 */
import { expect, test } from 'vitest'

import { BackendError } from '#/backend'

import { mapAntiAbuseError } from './anti-abuse'

const backendError = (status: number, body: unknown) => new BackendError('PostgrestException', { status, body })
/**
 * The expected channel is "signup", because the mapping removes "_ip_quota".
 */
const details = { reason: 'signup_ip_quota' }

// An expected `undefined` means that the error is no rate limit, while an empty channel means a
// limit whose action is unknown. P0001 is PostgreSQL's code for an exception raised in database
// code, so there the message has to tell a limit from other errors. The other forms count only
// with status 429.
test.each<[string, unknown, channel: string | undefined]>([
  ['a limit of the database', backendError(400, { code: 'P0001', message: 'RATE_LIMITED:ad_watch' }), 'ad_watch'],
  ['another database error', backendError(400, { code: 'P0001', message: 'WALLET_INSUFFICIENT' }), undefined],
  ['a limit for each IP address', backendError(429, { error: { code: 'RATE_LIMITED', details } }), 'signup'],
  ['a limit without details', backendError(429, { error: { code: 'RATE_LIMITED' } }), ''],
  ['a limit in the older form', backendError(429, { code: 'RATE_LIMITED', reason: 'attendance' }), 'attendance'],
  ['a 429 without our code', backendError(429, 'Too many requests'), undefined],
  ['a limit with another status', backendError(400, { code: 'RATE_LIMITED', reason: 'signup' }), undefined],
  ['an error of the app', new TypeError('RATE_LIMITED:signup'), undefined],
])('%s maps to its channel, if it is a rate limit of ours', (_, error, channel) =>
  expect(mapAntiAbuseError(error)?.channel).toBe(channel),
)
