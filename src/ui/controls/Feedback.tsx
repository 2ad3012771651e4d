/*
 * Shows a message, with an icon and a button if given, and announces it to screen readers as a
 * status. The compact layout depends on the width of its container, not of the screen: below 240px
 * the button stays under the message.
 */
import type { LucideIcon } from 'lucide-react'

import { QuorviActionButton } from './ActionButton'

interface QuorviFeedbackProps {
  readonly message: string
  readonly icon?: LucideIcon
  readonly actionLabel?: string
  readonly onAction?: () => void
  /** For use within a page: message and button share a row if there is room. */
  readonly compact?: boolean
}

/** A message with an optional button. */
export function QuorviFeedback({ message, icon: Icon, actionLabel, onAction, compact }: QuorviFeedbackProps) {
  // The label decides whether there is a button: `onAction` alone shows none, while a label
  // without `onAction` shows a button that looks disabled and ignores taps.
  const action = actionLabel && (
    <QuorviActionButton
      variant="secondary"
      label={actionLabel}
      onPressed={onAction}
      className={compact ? 'ml-auto shrink-0 @min-[240px]:max-w-[max(45%,14ch)]' : 'self-center'}
    />
  )
  return (
    <div role="status" className="@container w-full">
      <div
        className={`flex flex-col ${compact ? 'gap-8 @min-[240px]:flex-row @min-[240px]:flex-wrap @min-[240px]:items-center @min-[240px]:gap-x-12' : 'gap-12'}`}
      >
        <p
          className={`flex min-w-0 items-start gap-8 text-grey-700 ${compact ? '@min-[240px]:flex-[1_1_20ch]' : 'justify-center text-center'}`}
        >
          {Icon && <Icon className="size-24 shrink-0 text-grey-600" />}
          <span className="min-w-0 self-center">{message}</span>
        </p>
        {action}
      </div>
    </div>
  )
}
