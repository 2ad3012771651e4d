import { isJsonObject, nonEmptyString } from '#/core/json'

/** Who refused. The names are those by which error reports tell them apart. */
type BackendErrorKind =
  | 'PostgrestException'
  | 'FunctionException'
  | 'AuthApiException'
  | 'AuthSessionMissingException'
  /** No answer came, or none that can be used: whether the backend did its work is open. */
  | 'NetworkError'

interface Facts {
  /** 0 when there was no answer. */
  readonly status: number
  readonly body: unknown
  readonly cause?: unknown
}

/** What an answer says: JSON where it is JSON. */
export function parseJsonOrText(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

/** The one failure of every call to the backend, with the answer already read. */
export class BackendError extends Error {
  override readonly name: BackendErrorKind
  readonly status: number
  /** The backend's own code, such as "23505" or "RATE_LIMITED". */
  readonly code: string | null
  /** The answer, decoded when it is JSON. */
  readonly body: unknown

  constructor(
    readonly kind: BackendErrorKind,
    { status, body, cause }: Facts,
  ) {
    const said = isJsonObject(body) ? body : {}
    super(
      nonEmptyString(said.message) ??
        nonEmptyString(said.msg) ??
        nonEmptyString(said.error) ??
        nonEmptyString(body) ??
        `Status ${status}`,
      {
        cause,
      },
    )
    this.name = kind
    this.status = status
    this.code = nonEmptyString(said.error_code) ?? nonEmptyString(said.code) ?? null
    this.body = body
  }

  /** All that is known, for logs and reports. */
  override toString(): string {
    return `${this.kind}: ${this.message} (statusCode: ${this.status}, body: ${JSON.stringify(this.body)})`
  }
}

/** Whether nothing came back, for what people are told: it is the network, or the way to the backend. */
export const isNetworkError = (error: unknown): boolean =>
  error instanceof BackendError && error.kind === 'NetworkError'

/** Whether the backend refused because the person has withdrawn. */
export const isAccountDeleted = (error: unknown): boolean =>
  error instanceof BackendError && JSON.stringify(error.body ?? null).includes('ACCOUNT_DELETED')

/** Whether a call has never left the phone: its session had run out, and could not be renewed. */
export const isNotSent = (error: unknown): boolean =>
  error instanceof BackendError && error.kind === 'AuthSessionMissingException'

/** Whether it is open what became of a write: no answer came, or one of a server in trouble. */
export const isOutcomeUnknown = (error: unknown): boolean =>
  error instanceof BackendError && !isNotSent(error) && (error.status === 0 || error.status >= 500)

/** To sign in again, or to wait a moment, may help. */
const undecided = new Set([401, 408, 425, 429])

/** Whether the backend has decided against a request, and will not do its work later either. */
export const isRejected = (error: unknown): boolean =>
  error instanceof BackendError && error.status >= 400 && error.status < 500 && !undecided.has(error.status)

/** Whether the backend has a row already of which there can be only one. */
export const isUniqueViolation = (error: unknown): boolean => error instanceof BackendError && error.code === '23505'

/** Writes something. Where its outcome is open, `isDone` looks it up before it is called a failure. */
export async function writeAndVerify(write: () => Promise<unknown>, isDone: () => Promise<boolean>): Promise<void> {
  try {
    await write()
  } catch (error) {
    if (!isOutcomeUnknown(error) || !(await isDone().catch(() => false))) throw error
  }
}
