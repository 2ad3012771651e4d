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

/** What a report says beside its text. */
export interface Details {
  readonly tags?: Readonly<Record<string, string>>
  readonly contexts?: Readonly<Record<string, unknown>>
  /** Reports with the same one are counted together. */
  readonly fingerprint?: readonly string[]
}

export interface Report extends Details {
  /** 32 hexadecimal digits. */
  readonly id: string
  readonly level: Level
  readonly message?: string
  readonly exception?: ReportedException
}
