/**
 * A toggle button that shows whether a choice is selected. It holds no state, and a tap on a
 * selected chip calls `onSelected` again, so the parent decides whether that deselects.
 */
interface QuorviFilterChipProps {
  readonly label: string
  readonly selected: boolean
  readonly onSelected: () => void
}

export const QuorviFilterChip = ({ label, selected, onSelected }: QuorviFilterChipProps) => (
  <button
    type="button"
    aria-pressed={selected}
    onClick={onSelected}
    className={`press min-h-48 min-w-48 shrink-0 rounded-full px-16 py-8 font-semibold inset-ring-1 ${
      selected ? 'bg-primary text-on-primary inset-ring-accessible-primary' : 'bg-white inset-ring-grey-200'
    }`}
  >
    {label}
  </button>
)
