/*
 * A button that shows only an icon, so `label` is its sole name for screen readers. The handler is
 * called without the click event.
 */
import type { LucideIcon } from 'lucide-react'

interface IconButtonProps {
  readonly icon: LucideIcon
  readonly label: string
  readonly onPressed: () => void
  readonly className?: string
}

export const IconButton = ({ icon: Icon, label, onPressed, className = '' }: IconButtonProps) => (
  <button
    type="button"
    aria-label={label}
    onClick={() => onPressed()}
    className={`press grid size-48 shrink-0 place-items-center ${className}`}
  >
    <Icon className="size-24" />
  </button>
)
