import { BackendError } from '#/backend'
import { isJsonObject } from '#/core/json'
import { overlay, show } from '#/navigation'

/** The backend limits how often one phone or address may do something; `channel` says what. */
export class AntiAbuseException extends Error {
  override readonly name = 'AntiAbuseException'

  constructor(readonly channel: string) {
    super(`Too often: ${channel}`)
  }
}

const textOf = (value: unknown) => (typeof value === 'string' ? value : '')

/** Two generations of edge functions say it in two ways. */
function rateLimitReason(body: unknown): string | null {
  if (!isJsonObject(body)) return null
  const { error } = body
  if (isJsonObject(error) && error.code === 'RATE_LIMITED') {
    return isJsonObject(error.details) ? textOf(error.details.reason) : ''
  }
  return body.code === 'RATE_LIMITED' ? textOf(body.reason) : null
}

const limitMark = 'RATE_LIMITED:'

/** The limit that a failure tells of; `null` when it is another kind of failure. */
export function mapAntiAbuseError(error: unknown): AntiAbuseException | null {
  if (!(error instanceof BackendError)) return null
  const { code, message, status, body } = error
  if (code === 'P0001' && message.startsWith(limitMark)) return new AntiAbuseException(message.slice(limitMark.length))
  const reason = status === 429 ? rateLimitReason(body) : null
  return reason === null ? null : new AntiAbuseException(reason.replaceAll('_ip_quota', ''))
}

const rateLimitedDialog = overlay<{ channel: string }>('RateLimitedDialog', () =>
  import('./RateLimitedDialog').then((module) => module.RateLimitedDialog),
)

/** Tells the person which action is limited, and waits until they have read it. */
export const showRateLimitedDialog = (channel: string): Promise<void> => show(rateLimitedDialog({ channel }))
