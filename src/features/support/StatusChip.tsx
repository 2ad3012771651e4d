import { useTexts } from '#/l10n'
import { QuorviStatusBadge } from '#/ui/controls/StatusBadge'
import { themeColor } from '#/ui/theme'

/** Where an inquiry stands. */
export function QnaStatusChip({ status }: { status: string }) {
  const t = useTexts()
  const [label, color] = {
    RESOLVED: [t.resolved, 'secondary'] as const,
    IN_PROGRESS: [t.inProgress, 'primary'] as const,
  }[status.toUpperCase()] ?? [t.received, 'sub']
  return <QuorviStatusBadge label={label} color={themeColor(color)} />
}
