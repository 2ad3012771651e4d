import { isJsonObject, nonEmptyString } from '#/core/json'

/** The source of the error. Error reports are grouped by these names. */
type BackendErrorKind =
  | 'PostgrestException'
  | 'FunctionException'
  | 'AuthApiException'
  | 'AuthSessionMissingException'
  /** No response, or an unusable one: whether the backend processed the request is unknown. */
  | 'NetworkError'

interface ResponseDetails {
  /** 0 if there was no response. */
  readonly status: number
  readonly body: unknown
  readonly cause?: unknown
}

export function parseJsonOrText(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

/** The only error that calls to the backend reject with. The response is already read. */
export class BackendError extends Error {
  override readonly name: BackendErrorKind
  readonly status: number
  /** The backend's own code, such as "23505" or "RATE_LIMITED". */
  readonly code: string | null
  /** The response, parsed if it is JSON. */
  readonly body: unknown

  constructor(
    readonly kind: BackendErrorKind,
    { status, body, cause }: ResponseDetails,
  ) {
    const fields = isJsonObject(body) ? body : {}
    super(
      nonEmptyString(fields.message) ??
        nonEmptyString(fields.msg) ??
        nonEmptyString(fields.error) ??
        nonEmptyString(body) ??
        `Status ${status}`,
      {
        cause,
      },
    )
    this.name = kind
    this.status = status
    this.code = nonEmptyString(fields.error_code) ?? nonEmptyString(fields.code) ?? null
    this.body = body
  }

  /** For logs and error reports. */
  override toString(): string {
    return `${this.kind}: ${this.message} (statusCode: ${this.status}, body: ${JSON.stringify(this.body)})`
  }
}

/** Whether there was no response. The message for the user then names the network. */
export const isNetworkError = (error: unknown): boolean =>
  error instanceof BackendError && error.kind === 'NetworkError'

/** Whether the request was rejected because the user has deleted the account. */
export const isAccountDeleted = (error: unknown): boolean =>
  error instanceof BackendError && JSON.stringify(error.body ?? null).includes('ACCOUNT_DELETED')

/** Whether the request never left the phone, because its expired session could not be refreshed. */
export const isNotSent = (error: unknown): boolean =>
  error instanceof BackendError && error.kind === 'AuthSessionMissingException'

/** Whether a write may have succeeded all the same: no response, or a 5xx. */
export const isOutcomeUnknown = (error: unknown): boolean =>
  error instanceof BackendError && !isNotSent(error) && (error.status === 0 || error.status >= 500)

/** Client errors after which a retry may succeed: sign in again, or wait. */
const retryable = new Set([401, 408, 425, 429])

/**
 * Whether the backend's rejection is final: a retry would fail too. A rejection without a JSON object is a gateway's, and a
 * retry can succeed.
 */
export const isRejected = (error: unknown): boolean =>
  error instanceof BackendError &&
  error.status >= 400 &&
  error.status < 500 &&
  !retryable.has(error.status) &&
  isJsonObject(error.body)

/** PostgreSQL 23505: the row exists already. */
export const isUniqueViolation = (error: unknown): boolean => error instanceof BackendError && error.code === '23505'

/** Runs a write. If its outcome is unknown, `isDone` looks it up, and the write only fails if it was not stored. */
export async function writeAndVerify(write: () => Promise<unknown>, isDone: () => Promise<boolean>): Promise<void> {
  try {
    await write()
  } catch (error) {
    if (!isOutcomeUnknown(error) || !(await isDone().catch(() => false))) throw error
  }
}
