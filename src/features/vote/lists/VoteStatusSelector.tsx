/*
 * Shows the current vote status as a button that opens a menu with the others. The same `choices`
 * supply the button's label and dot and the items of the menu, so the two cannot differ. The
 * status itself belongs to the parent.
 */
import { useTexts } from '#/l10n'
import type { VoteStatus } from '#/models/vote'
import { ArrowDownIcon } from '#/ui/icons'
import { chooseFromMenu } from '#/ui/selectors/select-menu'

interface VoteStatusSelectorProps {
  readonly status: VoteStatus
  readonly onChanged: (status: VoteStatus) => void
  /** Admins can list votes that are not public yet. */
  readonly isAdmin: boolean
}

export function VoteStatusSelector({ status, onChanged, isAdmin }: VoteStatusSelectorProps) {
  const t = useTexts()
  const choices = [
    { value: 'active', label: t.voteInProgress, color: 'var(--color-primary)' },
    { value: 'end', label: t.closed, color: 'var(--color-grey-400)' },
    { value: 'upcoming', label: t.upcoming, color: '#ffb020' },
    ...(isAdmin ? [{ value: 'debug', label: '(Admin)', color: 'var(--color-error)' }] : []),
  ]
  // A status that is not among the choices, such as "debug" for a user who is no admin, is shown
  // as the first one.
  const { label, color } = choices.find(({ value }) => value === status) ?? choices[0]!
  const choose = async (anchor: HTMLElement) => {
    // Without a choice the status stays as it is. The cast relies on every value in `choices`
    // being a `VoteStatus`.
    const chosen = await chooseFromMenu({ anchor, label: t.vote, value: status, items: choices, look: 'plain' })
    if (chosen) onChanged(chosen as VoteStatus)
  }
  return (
    <button
      type="button"
      aria-label={`${t.vote}, ${label}`}
      aria-haspopup="menu"
      onClick={(event) => void choose(event.currentTarget)}
      className="press flex min-h-48 items-center gap-8 rounded-full bg-white px-16 font-semibold inset-ring-1 inset-ring-grey-200"
    >
      <span style={{ backgroundColor: color }} className="size-8 rounded-full" />
      {label}
      <ArrowDownIcon aria-hidden className="ml-4 size-20 text-grey-700" />
    </button>
  )
}
