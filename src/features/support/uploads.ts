import { create } from 'zustand'

import type { QnaMessage } from '#/models/support'

interface PendingUpload {
  /** As it is stored already, still without its files. */
  readonly message: QnaMessage
  /** The uploaded share of all its files, from 0 to 1. */
  readonly sent: number
  /** Whether the message is the question of a new inquiry. */
  readonly isQuestion: boolean
}

/** By thread id: the message whose files are being uploaded. */
export const uploadsProvider = create<Readonly<Record<number, PendingUpload | undefined>>>(() => ({}))
