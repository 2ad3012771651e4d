/*
 * A button that shows the selected item and opens a menu to choose another. The value belongs to
 * the parent: a choice is only reported, and the button changes when the parent passes the new
 * value.
 */
import { PlayFillIcon } from '../icons'
import { chooseFromMenu, type SelectMenuItem } from './select-menu'

interface CustomDropdownProps {
  /** For screen readers. */
  readonly label: string
  readonly value: string
  readonly onChanged: (value: string) => void
  /** An item with an empty value is the placeholder. */
  readonly items: readonly SelectMenuItem[]
}

export function CustomDropdown({ label, value, onChanged, items }: CustomDropdownProps) {
  // If no item has the value, the button shows just its arrow and is named by the label alone.
  const selected = items.find((item) => item.value === value)
  // The placeholder is a selected item too, but keeps the paler look.
  const isChosen = selected !== undefined && value !== ''
  const choose = async (anchor: HTMLElement) => {
    const chosen = await chooseFromMenu({ anchor, label, value, items, look: 'plain' })
    // Neither closing the menu nor choosing the same item again is reported.
    if (chosen !== undefined && chosen !== value) onChanged(chosen)
  }
  return (
    <button
      type="button"
      aria-label={selected ? `${label}, ${selected.label}` : label}
      aria-haspopup="menu"
      onClick={(event) => void choose(event.currentTarget)}
      className={`press tap-44 flex min-h-50 w-fit items-center gap-12 rounded-8 bg-white px-32 inset-ring-1 ${isChosen ? 'font-semibold inset-ring-primary' : 'font-medium text-grey-700 inset-ring-grey-300'}`}
    >
      {selected?.label}
      <PlayFillIcon className="size-12 rotate-90 text-grey-700" />
    </button>
  )
}
