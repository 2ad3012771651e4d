/*
 * Wraps the browser's own select and draws an arrow over it, because `appearance-none` removes the
 * native one. The arrow lets taps through to the select below. The parent owns the value: if no
 * option matches `value`, React displays the first enabled one without calling `onChanged`.
 */
import type { ReactNode } from 'react'

import { ArrowDownIcon } from '../icons'

interface NativeSelectProps {
  readonly label: string
  readonly value: string
  readonly onChanged: (value: string) => void
  /** `option` elements. */
  readonly children: ReactNode
  readonly className?: string
}

/** For long lists of choices, which the phone shows in its native picker. */
export const NativeSelect = ({ label, value, onChanged, children, className = '' }: NativeSelectProps) => (
  <span className={`relative flex max-w-full min-w-0 ${className}`}>
    <select
      aria-label={label}
      value={value}
      onChange={({ target }) => onChanged(target.value)}
      className="min-h-44 min-w-0 grow appearance-none truncate rounded-12 bg-white pr-36 pl-12 text-14 font-medium inset-ring-1 inset-ring-grey-300"
    >
      {children}
    </select>
    <ArrowDownIcon
      aria-hidden
      className="pointer-events-none absolute inset-y-0 right-12 my-auto size-16 text-grey-600"
    />
  </span>
)
