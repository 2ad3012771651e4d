/*
 * Asks for one line of text in a modal form and closes the overlay with that text as its result.
 * The confirm button and the Enter key both submit the form, so they share one path.
 */
import { Dialog } from '@base-ui/react/dialog'
import { useState } from 'react'

import { useTexts } from '#/l10n'
import { useOverlay } from '#/navigation'
import { ModalDialog } from '#/ui/dialogs/ModalDialog'

export function AddressDialog({ title }: { title: string }) {
  const t = useTexts()
  const { close } = useOverlay<string>()
  const [address, setAddress] = useState('')
  return (
    <ModalDialog className="w-[calc(100vw---spacing(80))] max-w-[520px] rounded-12 bg-white px-20 pt-28 pb-20 text-center">
      <form
        onSubmit={(event) => {
          // Without this the browser would submit the form itself and load a new page.
          event.preventDefault()
          // Passes the text on exactly as typed. The placeholder is not part of it, so an
          // untouched field gives an empty string.
          close(address)
        }}
      >
        <Dialog.Title className="text-18 font-bold">{title}</Dialog.Title>
        <input
          autoFocus
          inputMode="url"
          enterKeyHint="done"
          autoComplete="off"
          aria-label={title}
          placeholder="https://"
          value={address}
          onChange={({ target }) => setAddress(target.value)}
          className="mt-16 min-h-48 w-full rounded-12 px-16 text-14 caret-accessible-primary inset-ring-1 inset-ring-grey-300 outline-none placeholder:text-grey-600 focus:inset-ring-accessible-primary"
        />
        <button
          type="submit"
          className="press mt-16 min-h-48 w-full rounded-12 text-16 font-bold text-accessible-primary"
        >
          {t.confirm}
        </button>
      </form>
    </ModalDialog>
  )
}
