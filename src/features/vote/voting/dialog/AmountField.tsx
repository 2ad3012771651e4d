/*
 * Renders the amount input with a toggle for the whole balance, a clear button and a line for the
 * problem or the description. It keeps no state of its own: the text and the toggle come from the
 * parent, and edits go back through onChange. Typed text is formatted before the parent sees it,
 * and the caret is put back where the user was typing.
 */
import type { ChangeEvent, RefObject } from 'react'

import { useTexts } from '#/l10n'
import { CancelFillIcon, CheckIcon } from '#/ui/icons'

import { caretAfter, formatAmountInput } from './amount'

interface AmountFieldProps {
  readonly field: RefObject<HTMLInputElement | null>
  readonly text: string
  /**
   * Whether the toggle is on. The parent then supplies the whole balance as the text.
   */
  readonly isAll: boolean
  /** Why the amount is invalid. */
  readonly problem: string | undefined
  /** Shown if there is no problem. */
  readonly description: string | undefined
  readonly onChange: (text: string) => void
  readonly onToggleAll: () => void
}

/** The number of votes, with a checkbox for the whole balance. */
export function AmountField({ field, text, isAll, problem, description, onChange, onToggleAll }: AmountFieldProps) {
  const t = useTexts()

  // The order matters. Setting the value moves the caret, so the selection follows it, and
  // onChange comes last so that React finds the new value already in the input and leaves the
  // caret alone.
  function type({ target }: ChangeEvent<HTMLInputElement>) {
    const { value, selectionStart } = target
    // Without a formatted result the edit is undone by writing the old text back. onChange still
    // runs with that text, which makes VotingForm switch off "use all" and keep the amount as
    // typed text.
    const next = formatAmountInput(value) ?? text
    // The caret is computed from the raw value, so this must use what was read before target.value
    // is overwritten.
    const caret = caretAfter(value, selectionStart ?? value.length, next)
    // React moves the caret to the end when the formatted value differs from the typed one.
    target.value = next
    target.setSelectionRange(caret, caret)
    onChange(next)
  }

  // Focus returns from the button to the input, so that a new amount can be typed at once.
  function clear() {
    onChange('')
    field.current?.focus()
  }

  return (
    <>
      <button
        type="button"
        aria-pressed={isAll}
        onClick={onToggleAll}
        className={`voting-all flex min-h-48 items-center gap-4 self-start text-14 font-medium ${isAll ? 'text-accessible-primary' : 'text-grey-700'}`}
      >
        <CheckIcon aria-hidden className="size-20 shrink-0" />
        {t.useAll}
      </button>
      <div
        className={`flex min-h-[max(--spacing(50),44px)] items-center rounded-24 pr-4 inset-ring-1 has-focus-visible:inset-ring-2 ${problem ? 'inset-ring-error' : 'inset-ring-accessible-primary'}`}
      >
        <input
          ref={field}
          type="text"
          inputMode="numeric"
          enterKeyHint="send"
          autoComplete="off"
          aria-label={t.enterVotes}
          aria-invalid={Boolean(problem)}
          placeholder={t.enterVotes}
          value={text}
          onChange={type}
          className="h-48 min-w-0 grow rounded-24 bg-transparent pl-20 text-16 font-bold text-ellipsis caret-accessible-primary outline-none placeholder:text-14 placeholder:font-normal placeholder:text-grey-600"
        />
        <button
          type="button"
          aria-label={t.clear}
          onClick={clear}
          className={`grid size-48 shrink-0 place-items-center ${text ? 'text-grey-900' : 'text-grey-200'}`}
        >
          <CancelFillIcon className="size-20" />
        </button>
      </div>
      <div className="voting-problem min-h-16 pl-24 text-12/16 font-semibold whitespace-pre-line">
        <p role="alert" className="text-error not-empty:py-4">
          {problem}
        </p>
        {!problem && <p className="text-accessible-primary not-empty:py-4">{description}</p>}
      </div>
    </>
  )
}
