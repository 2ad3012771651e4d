/*
 * Shows the state of an inquiry as a coloured badge, with `hasArrived` deciding the label where
 * the status alone does not.
 */
import { useTexts } from '#/l10n'
import type { QnaThread } from '#/models/support'
import { QuorviStatusBadge } from '#/ui/controls/StatusBadge'
import { themeColor } from '#/ui/theme'

interface QnaStatusChipProps {
  readonly thread: QnaThread
  /** False if sending the question has failed. Support cannot work on such an inquiry. */
  readonly hasArrived: boolean
}

export function QnaStatusChip({ thread, hasArrived }: QnaStatusChipProps) {
  const t = useTexts()
  // Case is ignored, so "in_progress" finds `IN_PROGRESS`. `hasArrived` matters just for a status
  // outside these two.
  const [label, color] =
    {
      RESOLVED: [t.resolved, 'secondary'] as const,
      IN_PROGRESS: [t.inProgress, 'primary'] as const,
    }[thread.status.toUpperCase()] ?? (hasArrived ? ([t.received, 'sub'] as const) : ([t.notSent, 'point'] as const))
  return <QuorviStatusBadge label={label} color={themeColor(color)} />
}
