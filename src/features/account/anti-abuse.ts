import { BackendError } from '#/backend'
import { isJsonObject } from '#/core/json'
import { overlay, show } from '#/navigation'

/** The backend limits how often one phone or address may do something; `channel` says what. */
export class AntiAbuseException extends Error {
  override readonly name = 'AntiAbuseException'

  constructor(
    readonly channel: string,
    readonly code: 'P0001' | 'RATE_LIMITED',
  ) {
    super(`AntiAbuseException(channel: ${channel}, code: ${code})`)
  }
}

/** The person lacks a permission; `requiredKey` names it when the backend did. */
export class AntiAbusePermissionException extends Error {
  override readonly name = 'AntiAbusePermissionException'

  constructor(readonly requiredKey: string | null) {
    super(`AntiAbusePermissionException(requiredKey: ${requiredKey})`)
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

/** What a failure says about limits and permissions; `null` when it is another kind of failure. */
export function mapAntiAbuseError(error: unknown): AntiAbuseException | AntiAbusePermissionException | null {
  if (!(error instanceof BackendError)) return null
  const { code, message, status, body } = error
  if (code === 'P0001' && message.startsWith(limitMark)) {
    return new AntiAbuseException(message.slice(limitMark.length), 'P0001')
  }
  if (code === '42501') {
    return new AntiAbusePermissionException(/permission denied:\s*([\w.]+)/.exec(message)?.[1] ?? null)
  }
  const reason = status === 429 ? rateLimitReason(body) : null
  return reason === null ? null : new AntiAbuseException(reason.replaceAll('_ip_quota', ''), 'RATE_LIMITED')
}

const rateLimitedDialog = overlay<{ channel: string }>('RateLimitedDialog', () =>
  import('./RateLimitedDialog').then((module) => module.RateLimitedDialog),
)

/** Tells the person which action is limited, and waits until they have read it. */
export const showRateLimitedDialog = (channel: string): Promise<void> => show(rateLimitedDialog({ channel }))
