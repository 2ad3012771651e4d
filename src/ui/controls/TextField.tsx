import { useId, useState } from 'react'

import { AutoGrowTextarea } from './AutoGrowTextarea'

interface TextFieldProps {
  readonly label: string
  readonly hint: string
  readonly value: string
  readonly onChange: (value: string) => void
  /** What is wrong with the value. Shown only after the user has left the field or submitted the form. */
  readonly problem: string | undefined
  readonly isSubmitted?: boolean
  readonly isDisabled?: boolean
  /** The min height in lines. A field with one row accepts no line breaks. */
  readonly rows?: number
}

/** In milliseconds. At once, the message would move the button that the user is tapping away from the finger. */
const PROBLEM_DELAY = 300

/** In characters, for a field with one row. */
const MAX_LINE_LENGTH = 100

/** A text field of a form, with its label above it. */
export function TextField({
  label,
  hint,
  value,
  onChange,
  problem,
  isSubmitted,
  isDisabled,
  rows = 1,
}: TextFieldProps) {
  const id = useId()
  const [isTouched, setTouched] = useState(false)
  const shownProblem = isTouched || isSubmitted ? problem : undefined
  return (
    <label className="block min-w-0">
      <span className="mb-8 block text-14 font-bold">{label}</span>
      <AutoGrowTextarea
        rows={rows}
        maxLength={rows === 1 ? MAX_LINE_LENGTH : undefined}
        style={{ minHeight: `calc(${rows}lh + var(--spacing) * 26)` }}
        value={value}
        disabled={isDisabled}
        placeholder={hint}
        aria-invalid={shownProblem !== undefined}
        aria-describedby={id}
        onChange={({ target }) => onChange(rows === 1 ? target.value.replaceAll('\n', '') : target.value)}
        onBlur={() => setTimeout(() => setTouched(true), PROBLEM_DELAY)}
        className="max-h-[20lh] rounded-12 px-16 py-13 text-14/22 inset-ring-1 inset-ring-grey-300 outline-none placeholder:text-grey-600 focus:inset-ring-accessible-primary disabled:bg-grey-200 disabled:text-grey-700 disabled:inset-ring-0 aria-invalid:inset-ring-error"
      />
      <span id={id} role="alert" className="block text-12 text-error-text not-empty:mt-8">
        {shownProblem}
      </span>
    </label>
  )
}
