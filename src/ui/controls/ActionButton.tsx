import type { ReactNode } from 'react'

import { SmallPulseLoadingIndicator } from '../loading/PulseLoadingIndicator'

type QuorviActionVariant = 'primary' | 'secondary'

interface QuorviActionButtonProps {
  readonly label: string
  /** Without it the button looks disabled and ignores taps. */
  readonly onPressed?: () => void
  readonly variant?: QuorviActionVariant
  readonly isLoading?: boolean
  readonly loadingLabel?: string
  readonly icon?: ReactNode
  /** A submit button needs no `onPressed`. */
  readonly type?: 'button' | 'submit'
  readonly className?: string
}

const looks: Record<QuorviActionVariant, string> = {
  primary: 'bg-accessible-primary text-on-accessible-primary data-disabled:bg-grey-200',
  secondary:
    'bg-white text-accessible-primary inset-ring-1 inset-ring-accessible-primary data-disabled:inset-ring-grey-200',
}

/**
 * The standard button. While loading it keeps its size and colour, and ignores taps. It never has the attribute `disabled`:
 * browsers send no clicks on disabled buttons, and `ignoreStrayTaps` must know of a tap before the button was enabled.
 */
export function QuorviActionButton({
  label,
  onPressed,
  variant = 'primary',
  isLoading = false,
  loadingLabel = label,
  icon,
  type = 'button',
  className = '',
}: QuorviActionButtonProps) {
  const isDisabled = !onPressed && type === 'button' && !isLoading
  return (
    <button
      type={type}
      data-disabled={isDisabled || undefined}
      aria-disabled={isDisabled || isLoading || undefined}
      aria-label={isLoading ? loadingLabel : undefined}
      aria-busy={isLoading || undefined}
      onClick={(event) => {
        if (isLoading) event.preventDefault()
        else onPressed?.()
      }}
      className={`press relative min-h-48 min-w-48 rounded-12 px-16 py-12 text-14 font-semibold data-disabled:text-grey-700 ${looks[variant]} ${className}`}
    >
      <span
        className={`flex flex-wrap items-center justify-center gap-x-8 gap-y-4 [&_svg]:size-20 ${isLoading ? 'opacity-0' : ''}`}
      >
        {icon}
        {label}
      </span>
      {isLoading && (
        <span className="absolute inset-0 grid place-items-center">
          <SmallPulseLoadingIndicator />
        </span>
      )}
    </button>
  )
}
