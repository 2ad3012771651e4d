import type { LucideIcon } from 'lucide-react'

import { ErrorIcon, InfoIcon, SuccessIcon, WarningIcon } from '../icons'
import './snackbar.css'

export type SnackType = 'success' | 'error' | 'warning' | 'info'

/** White text needs a darker red than `error`. `point` and `secondary` are too light for white text. */
const looks: Readonly<Record<SnackType, readonly [icon: LucideIcon, className: string]>> = {
  success: [SuccessIcon, 'bg-primary text-on-primary'],
  error: [ErrorIcon, 'bg-error-text text-white'],
  warning: [WarningIcon, 'bg-point text-grey-900'],
  info: [InfoIcon, 'bg-secondary text-grey-900'],
}

interface SnackbarProps {
  readonly message: string
  readonly type: SnackType
  readonly isAtTop: boolean
}

const places = {
  top: 'top-[calc(--spacing(64)+env(safe-area-inset-top))]',
  bottom: 'bottom-[calc(--spacing(84)+env(safe-area-inset-bottom))]',
}

/** A short message above the bottom navigation, or below the title bar. */
export function Snackbar({ message, type, isAtTop }: SnackbarProps) {
  const [Icon, look] = looks[type]
  return (
    <div
      role={type === 'error' ? 'alert' : 'status'}
      className={`snackbar absolute inset-x-16 ${places[isAtTop ? 'top' : 'bottom']} mx-auto flex max-w-[568px] items-center gap-12 rounded-16 px-16 py-14 font-medium shadow-card ${look}`}
    >
      <Icon className="size-24 shrink-0" />
      <span className="line-clamp-6 min-w-0">{message}</span>
    </div>
  )
}
