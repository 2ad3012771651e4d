import { BackendError } from '#/backend'
import { isJsonObject } from '#/core/json'
import { overlay, show } from '#/navigation'

/** The backend's rate limit for a device or an IP address. `channel` names the limited action. */
export class AntiAbuseException extends Error {
  override readonly name = 'AntiAbuseException'

  constructor(readonly channel: string) {
    super(`Rate limited: ${channel}`)
  }
}

const textOf = (value: unknown) => (typeof value === 'string' ? value : '')

/** Older and newer edge functions have different error bodies. */
function rateLimitReason(body: unknown): string | null {
  if (!isJsonObject(body)) return null
  const { error } = body
  if (isJsonObject(error) && error.code === 'RATE_LIMITED') {
    return isJsonObject(error.details) ? textOf(error.details.reason) : ''
  }
  return body.code === 'RATE_LIMITED' ? textOf(body.reason) : null
}

const prefix = 'RATE_LIMITED:'

/** Returns null if the error is not a rate limit. */
export function mapAntiAbuseError(error: unknown): AntiAbuseException | null {
  if (!(error instanceof BackendError)) return null
  const { code, message, status, body } = error
  if (code === 'P0001' && message.startsWith(prefix)) return new AntiAbuseException(message.slice(prefix.length))
  const reason = status === 429 ? rateLimitReason(body) : null
  return reason === null ? null : new AntiAbuseException(reason.replaceAll('_ip_quota', ''))
}

const rateLimitedDialog = overlay<{ channel: string }>('RateLimitedDialog', () =>
  import('./RateLimitedDialog').then((module) => module.RateLimitedDialog),
)

/** Names the limited action. Resolves when the user closes the dialog. */
export const showRateLimitedDialog = (channel: string): Promise<void> => show(rateLimitedDialog({ channel }))
