export interface StackFrame {
  readonly function: string
  /** False for third-party code. */
  readonly inApp: boolean
}

export interface ReportedException {
  readonly type: string
  readonly value: string
  readonly frames: readonly StackFrame[]
}

export type Level = 'info' | 'warning' | 'error'
export type Tags = Readonly<Record<string, string>>

export interface Details {
  readonly tags?: Tags
  readonly contexts?: Readonly<Record<string, unknown>>
  /** Reports with the same fingerprint are grouped. */
  readonly fingerprint?: readonly string[]
}

export interface Report extends Details {
  readonly level: Level
  /** Either `message` or `error` is set. */
  readonly message?: string
  readonly error?: unknown
}
