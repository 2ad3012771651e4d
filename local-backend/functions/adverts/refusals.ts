/*
 * Pairs the code `RATE_LIMITED` with status 429, a message and details.
 */
import type { Refusals } from '../../server/edge-function'

export const refusals: Refusals = {
  RATE_LIMITED: [429, 'No more adverts for now', { code: 'RATE_LIMITED', reason: 'ad_watch_ip_quota' }],
}
