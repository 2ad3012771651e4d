/*
 * Collects a reason and the choice to block the author, and passes both to `onReport`. The form
 * keeps its input in local state, and `send` checks it before it starts the mutation. While the
 * mutation runs, the fields are disabled. Success closes the dialog with `true`; a failure leaves
 * it open with the input intact, so the user can try again.
 */
import { Dialog } from '@base-ui/react/dialog'
import { useMutation } from '@tanstack/react-query'
import { useRef, useState, type ChangeEvent, type FormEvent } from 'react'

import { useTexts } from '#/l10n'
import { useOverlay } from '#/navigation'
import { errorReporter } from '#/platform/error-reporter'
import { QuorviActionButton } from '#/ui/controls/ActionButton'
import { Checkbox } from '#/ui/controls/Checkbox'
import { HiddenCloseButton } from '#/ui/dialogs/HiddenCloseButton'
import { ModalDialog } from '#/ui/dialogs/ModalDialog'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'

import type { ReportDialogProps } from './report-dialog'

/**
 * Limits only the details. The text that is sent is longer, because the chosen reason precedes
 * them.
 */
const MAX_LENGTH = 100

/**
 * Shared by the radio buttons and the checkbox: a row is emphasized while the input inside it is
 * checked.
 */
const label = 'flex min-h-44 items-center gap-8 text-grey-700 has-checked:font-semibold has-checked:text-grey-900'

/** Asks for the reason of a report, and whether to block the author too. */
export function ReportDialog({ onReport }: ReportDialogProps) {
  const t = useTexts()
  const { close } = useOverlay<true>()
  const field = useRef<HTMLTextAreaElement>(null)
  // The translated text of the chosen radio button, which is also what gets sent. It is undefined
  // until the user chooses.
  const [reason, setReason] = useState<string>()
  const [details, setDetails] = useState('')
  // Whether to show the error below the text field. It starts as false so that an untouched field
  // shows no error.
  const [isMissing, setMissing] = useState(false)
  const [blocksAuthor, setBlocksAuthor] = useState(false)
  const reasons = [t.reasonAdvertising, t.reasonProfanity, t.reasonDiscrimination, t.reasonUnpleasant, t.otherReason]
  // Works by comparing texts, so the five reasons must differ from each other in every language.
  // They are also the React keys.
  const isOther = reason === t.otherReason

  const { mutate, isPending } = useMutation({
    // Takes the complete reason as its argument, while `blocksAuthor` comes from the state.
    mutationFn: (fullReason: string) => onReport(fullReason, blocksAuthor),
    onSuccess() {
      SnackbarUtil.showInfoSnackbar(t.reportDone)
      // Only after `onReport` has resolved, so whoever opened the dialog gets `true` for completed
      // reports alone.
      close(true)
    },
    onError(error) {
      void errorReporter.captureException(error)
      SnackbarUtil.showErrorSnackbar(t.reportFailed)
    },
  })

  function choose({ target }: ChangeEvent<HTMLInputElement>) {
    setReason(target.value)
    // The details belong to the other reason only. Choosing it again starts with an empty field
    // and no error.
    setDetails('')
    setMissing(false)
  }

  function write({ target }: ChangeEvent<HTMLTextAreaElement>) {
    setDetails(target.value)
    // Spaces alone count as missing. The error disappears with the first visible character and
    // returns when the field is emptied.
    setMissing(target.value.trim() === '')
  }

  function send(event: FormEvent) {
    // Otherwise the browser would submit the form itself and reload the page.
    event.preventDefault()
    // A second submit during the request must not send the report twice.
    if (isPending) return
    if (!reason) return SnackbarUtil.showInfoSnackbar(t.selectReportReason)
    // The predefined reasons need no details and are sent as they are.
    if (!isOther) return mutate(reason)
    // With the reason "Other" and the details " spam links ", this sends "Other - spam links".
    if (details.trim()) return mutate(`${reason} - ${details.trim()}`)
    setMissing(true)
    // The field exists at this point, because it is rendered whenever the other reason is chosen.
    field.current?.focus()
  }

  return (
    <ModalDialog className="w-345 max-w-full rounded-38 bg-white p-20 inset-ring-1 inset-ring-grey-200">
      <form onSubmit={send}>
        <Dialog.Title className="text-center typo-body14B text-accessible-primary">{t.report}</Dialog.Title>
        <HiddenCloseButton />
        <fieldset disabled={isPending} className="mt-26">
          <legend className="text-16 font-semibold">{t.selectReportReason}</legend>
          <div className="mt-8">
            {reasons.map((text) => (
              <label key={text} className={label}>
                <input
                  type="radio"
                  name="reason"
                  value={text}
                  checked={text === reason}
                  onChange={choose}
                  className="grid size-24 shrink-0 appearance-none place-items-center rounded-full border-2 border-grey-400 before:size-12 before:rounded-full checked:border-primary checked:before:bg-primary"
                />
                {text}
              </label>
            ))}
          </div>
          {isOther && (
            <div className="mt-10 animate-appear">
              <textarea
                ref={field}
                rows={3}
                maxLength={MAX_LENGTH}
                value={details}
                onChange={write}
                aria-label={t.enterOtherReason}
                aria-invalid={isMissing}
                placeholder={t.enterOtherReason}
                className="block w-full resize-none rounded-30 px-20 py-14 inset-ring-1 inset-ring-grey-300 outline-none placeholder:text-grey-600 focus:inset-ring-accessible-primary aria-invalid:inset-ring-error"
              />
              <p className="mt-4 flex justify-between gap-8 px-20 text-12">
                <span role="alert" className="text-error-text">
                  {isMissing && t.enterOtherReason}
                </span>
                <span className="text-grey-600 tabular-nums">{`${details.length}/${MAX_LENGTH}`}</span>
              </p>
            </div>
          )}
          <div className="mt-16 border-t border-grey-200 pt-8">
            <label className={label}>
              <Checkbox checked={blocksAuthor} onChanged={setBlocksAuthor} />
              {t.blockUser}
            </label>
          </div>
        </fieldset>
        <QuorviActionButton type="submit" label={t.report} isLoading={isPending} className="mt-20 w-full rounded-30!" />
      </form>
    </ModalDialog>
  )
}
