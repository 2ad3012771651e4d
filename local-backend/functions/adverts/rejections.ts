/*
 * Lets `rejectionResponse` answer the database error `RATE_LIMITED` with status 429.
 */
import type { Rejections } from '../../server/edge-function'

export const rejections: Rejections = {
  RATE_LIMITED: [429, 'The ad quota is used up', { code: 'RATE_LIMITED', reason: 'ad_watch_ip_quota' }],
}
