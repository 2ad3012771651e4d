import { overlay } from '#/navigation'

export interface ReportDialogProps {
  /** Sends the report, and blocks the author where the person wishes it. */
  readonly onReport: (reason: string, blocksAuthor: boolean) => Promise<void>
}

/** Answers whether a report was sent. */
export const reportDialog = overlay<ReportDialogProps, true>('ReportDialog', () =>
  import('./ReportDialog').then((module) => module.ReportDialog),
)
