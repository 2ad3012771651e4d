/*
 * Edits the nickname in a field with a clear button and a save button. The typed text is kept
 * apart from the stored nickname; the trimmed name, its validity and whether it can be saved are
 * derived from both on each render. Changes to the field go through one function, which also notes
 * whether a keyboard is still composing. Submitting sends the name through a mutation, and a
 * dialog tells the outcome.
 */
import { useMutation } from '@tanstack/react-query'
import { useRef, useState, type FormEvent } from 'react'

import { logger } from '#/core/logger'
import { texts, useTexts } from '#/l10n'
import { LineInput } from '#/ui/controls/LineInput'
import { showSimpleDialog } from '#/ui/dialogs'
import { errorMessageOf } from '#/ui/feedback/error-message'
import { CancelFillIcon, PencilIcon } from '#/ui/icons'
import { SmallPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'

import { isNicknameRejected, isValidNickname, updateNickname } from './nickname'

/**
 * A name that the backend rejected gets a message of its own; other failures get the one made from
 * the error.
 */
async function showFailure(error: Error): Promise<void> {
  logger.error('Changing the nickname failed', error)
  await showSimpleDialog({ content: isNicknameRejected(error) ? texts().changeNicknameFailed : errorMessageOf(error) })
}

export function NicknameForm({ nickname }: { nickname: string }) {
  const t = useTexts()
  const field = useRef<HTMLInputElement>(null)
  // Undefined until the user types, so that the field follows the nickname prop. An emptied field
  // holds '' and stays empty, since ?? replaces just null and undefined.
  const [typed, setTyped] = useState<string>()
  const text = typed ?? nickname
  // While a keyboard composes a syllable, the text is incomplete and not validated.
  const [isComposing, setComposing] = useState(false)
  const { mutate, isPending } = useMutation({
    mutationFn: updateNickname,
    onSuccess: () => void showSimpleDialog({ content: t.nicknameChanged }),
    onError: (error) => void showFailure(error),
  })
  // Keyboards add a space after a suggested word.
  const name = text.trim()
  // The present name may come from the provider and break the rules.
  const isValid = isComposing || text === nickname || isValidNickname(name)
  // With the nickname '캔디', typing '캔디 ' is valid, but the trimmed name is the same, so there is
  // nothing to save.
  const canSave = name !== nickname && isValid

  function save(event: FormEvent) {
    // Without this the browser would submit the form itself and reload the page.
    event.preventDefault()
    field.current?.blur()
    // isValid is also true during a composition, so the name is tested again. The save button is
    // merely aria-disabled and the Enter key submits too, so this condition is what stops invalid,
    // unchanged and repeated saves.
    if (canSave && isValidNickname(name) && !isPending) mutate(name)
  }

  // Without the second argument the text counts as finished, so validation resumes after a
  // composition or a clear.
  function write(next: string, isUnfinished = false) {
    setTyped(next)
    setComposing(isUnfinished)
  }

  function clear() {
    // An undefined value would bring the stored nickname back instead of emptying the field.
    write('')
    field.current?.focus()
  }

  return (
    <form onSubmit={save} className="mt-24">
      <div className="flex items-center gap-8">
        <div
          className={`group flex min-h-48 min-w-0 grow items-center rounded-24 pr-4 inset-ring-1 has-focus-visible:inset-ring-2 ${isValid ? 'inset-ring-accessible-primary' : 'inset-ring-error'}`}
        >
          <LineInput
            ref={field}
            value={text}
            onChange={({ target, nativeEvent }) => write(target.value, (nativeEvent as InputEvent).isComposing)}
            onCompositionEnd={({ currentTarget }) => write(currentTarget.value)}
            aria-label={t.enterNickname}
            aria-invalid={!isValid}
            placeholder={t.enterNickname}
            enterKeyHint="done"
            autoComplete="off"
            className="min-h-48 grow py-8 pl-20 text-16"
          />
          <button
            type="button"
            aria-label={t.clear}
            // Keeps the focus in the field: without it this button is hidden.
            onMouseDown={(event) => event.preventDefault()}
            onClick={clear}
            className={`invisible grid size-44 shrink-0 place-items-center group-focus-within:visible ${text ? 'text-grey-900' : 'text-grey-200'}`}
          >
            <CancelFillIcon className="size-20" />
          </button>
        </div>
        <button
          type="submit"
          aria-label={t.save}
          aria-disabled={!canSave}
          aria-busy={isPending}
          className={`press grid size-48 shrink-0 place-items-center rounded-full ${canSave ? 'bg-primary text-on-primary' : 'bg-grey-200 text-grey-700'}`}
        >
          {isPending ? <SmallPulseLoadingIndicator /> : <PencilIcon className="size-20" />}
        </button>
      </div>
      <p role="alert" className="mt-4 min-h-20 px-20 text-12/20 text-error-text">
        {!isValid && t.nicknameRule}
      </p>
    </form>
  )
}
