interface QuorviSwitchProps {
  readonly label: string
  readonly isOn: boolean
  readonly onChanged: (isOn: boolean) => void
  readonly disabled?: boolean
}

/** The track keeps its colour; place and size of the thumb tell whether it is on. */
export const QuorviSwitch = ({ label, isOn, onChanged, disabled }: QuorviSwitchProps) => (
  <input
    type="checkbox"
    role="switch"
    aria-label={label}
    checked={isOn}
    disabled={disabled}
    onChange={(event) => onChanged(event.target.checked)}
    className="tap-44 h-32 w-52 shrink-0 cursor-pointer appearance-none rounded-full bg-primary inset-shadow-[0_0_4px_#ffffff26] before:absolute before:top-4 before:left-4 before:size-24 before:scale-66 before:rounded-full before:bg-white before:transition-[translate,scale] before:duration-200 checked:before:translate-x-20 checked:before:scale-100 disabled:opacity-40"
  />
)
