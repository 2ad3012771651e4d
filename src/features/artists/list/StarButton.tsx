/*
 * Draws the star as a toggle button with a spoken name and pressed state. It keeps no state of its
 * own: a tap only calls `onToggle`, and the star changes when the caller passes a new `isOn`.
 */
import { useTexts } from '#/l10n'
import { StarFillIcon, StarIcon } from '#/ui/icons'

interface StarButtonProps {
  readonly name: string
  readonly isOn: boolean
  readonly onToggle: () => void
}

export function StarButton({ name, isOn, onToggle }: StarButtonProps) {
  const t = useTexts()
  const Icon = isOn ? StarFillIcon : StarIcon
  return (
    <button
      type="button"
      aria-label={`${t.bookmarks}: ${name}`}
      aria-pressed={isOn}
      onClick={onToggle}
      className={`press grid size-44 shrink-0 place-items-center rounded-12 ${isOn ? 'bg-primary/10 text-primary inset-ring-1 inset-ring-primary' : 'bg-grey-100 text-grey-600'}`}
    >
      <Icon className="size-24" />
    </button>
  )
}
