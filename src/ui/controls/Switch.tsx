/**
 * A checkbox that looks like a switch and is announced as one. The parent owns the state, so the
 * knob moves only once `isOn` changes.
 */
interface QuorviSwitchProps {
  readonly label: string
  readonly isOn: boolean
  readonly onChanged: (isOn: boolean) => void
  readonly disabled?: boolean
  /** The change is in progress: shows a spinner and ignores taps. */
  readonly isWorking?: boolean
}

/**
 * The knob travels 20 units: it starts 4 from the left and is 24 wide, so 4 + 20 + 24 leaves 4 of
 * 52 on the right. While working, the spinner replaces it and the switch is not faded, though it
 * is disabled.
 */
export const QuorviSwitch = ({ label, isOn, onChanged, disabled, isWorking = false }: QuorviSwitchProps) => (
  <span className="relative grid shrink-0">
    <input
      type="checkbox"
      role="switch"
      aria-label={label}
      aria-busy={isWorking}
      checked={isOn}
      disabled={disabled || isWorking}
      onChange={(event) => onChanged(event.target.checked)}
      className="tap-44 h-32 w-52 cursor-pointer appearance-none rounded-full bg-grey-300 inset-shadow-[0_0_4px_#ffffff26] transition-colors duration-200 before:absolute before:top-4 before:left-4 before:size-24 before:rounded-full before:bg-white before:transition-[translate] before:duration-200 checked:bg-primary checked:before:translate-x-20 disabled:not-aria-busy:opacity-40 aria-busy:before:hidden"
    />
    {isWorking && (
      <span className="pointer-events-none absolute top-6 left-16 size-20 animate-spin rounded-full border-3 border-white border-t-transparent" />
    )}
  </span>
)
