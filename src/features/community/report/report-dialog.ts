import { overlay } from '#/navigation'

export interface ReportDialogProps {
  /** Sends the report, and blocks the author if the user has chosen that. */
  readonly onReport: (reason: string, blocksAuthor: boolean) => Promise<void>
}

/** Resolves to true if the report was sent. */
export const reportDialog = overlay<ReportDialogProps, true>('ReportDialog', () =>
  import('./ReportDialog').then((module) => module.ReportDialog),
)
