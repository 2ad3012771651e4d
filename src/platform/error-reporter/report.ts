export interface StackFrame {
  readonly function: string
  /** Whether the frame belongs to this application. */
  readonly inApp: boolean
}

export interface ReportedException {
  readonly type: string
  readonly value: string
  readonly frames: readonly StackFrame[]
}

export type Level = 'info' | 'warning' | 'error'
export type Tags = Readonly<Record<string, string>>

/** What a report says beside its text. */
export interface Details {
  readonly tags?: Tags
  readonly contexts?: Readonly<Record<string, unknown>>
  /** Reports with the same one are counted together. */
  readonly fingerprint?: readonly string[]
}

export interface Report extends Details {
  readonly level: Level
  /** A text of ours, or what was thrown. */
  readonly message?: string
  readonly error?: unknown
}
