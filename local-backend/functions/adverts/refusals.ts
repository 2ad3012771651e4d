import { refuse } from '../../server/edge-function'

/** Turns what the database refuses into an answer. */
export function refusalOf(error: unknown): Response {
  const { message } = error as Error
  if (message === 'ACCOUNT_DELETED') return refuse(403, 'This account does not exist any more')
  if (message !== 'RATE_LIMITED') throw error
  return refuse(429, 'No more adverts for now', { code: message, reason: 'ad_watch_ip_quota' })
}
