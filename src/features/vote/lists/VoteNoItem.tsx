/*
 * Picks the message for an empty vote list by status, and renders nothing for a status without a
 * message, such as "debug".
 */
import { useTexts } from '#/l10n'
import type { VoteStatus } from '#/models/vote'
import { EmptyView } from '#/ui/lists/EmptyView'

export function VoteNoItem({ status }: { status: VoteStatus }) {
  const t = useTexts()
  const messages: Partial<Record<VoteStatus, string>> = {
    active: t.noActiveVotes,
    end: t.noClosedVotes,
    upcoming: t.noUpcomingVotes,
  }
  const message = messages[status]
  return message && <EmptyView message={message} />
}
