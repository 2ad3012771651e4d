/**
 * Draws a native checkbox in the app's own look. The parent owns the state: a tap reports the
 * wanted value through `onChanged`, and the tick stays as it was until `checked` changes.
 */
interface CheckboxProps {
  readonly checked: boolean
  readonly onChanged: (checked: boolean) => void
}

/** Must be inside a `label` with its text. */
export const Checkbox = ({ checked, onChanged }: CheckboxProps) => (
  <input
    type="checkbox"
    checked={checked}
    onChange={({ target }) => onChanged(target.checked)}
    className="grid size-24 shrink-0 appearance-none place-items-center rounded-6 border-2 border-grey-400 before:hidden before:h-12 before:w-6 before:-translate-y-1 before:rotate-45 before:border-r-2 before:border-b-2 before:border-on-primary checked:border-primary checked:bg-primary checked:before:block"
  />
)
