/*
 * Asks for the name of a new album and closes the overlay with it as the result. Cancelling closes
 * it without a value, which the caller takes as "create nothing".
 */
import { Dialog } from '@base-ui/react/dialog'
import { useState, type FormEvent } from 'react'

import { useTexts } from '#/l10n'
import { useOverlay } from '#/navigation'
import { DialogButton, DialogCard } from '#/ui/dialogs/DialogCard'

export function NewAlbumDialog() {
  const t = useTexts()
  const { close } = useOverlay<string>()
  const [name, setName] = useState('')
  // Handles the confirm button as well as the Enter key. Without `preventDefault` the browser
  // would submit the form itself and reload the page. "  Cats " closes with "Cats", while a name
  // of spaces only keeps the dialog open.
  function confirm(event: FormEvent) {
    event.preventDefault()
    if (name.trim()) close(name.trim())
  }
  return (
    <DialogCard>
      <form onSubmit={confirm} className="grid grid-cols-1 gap-16">
        <Dialog.Title className="text-18 font-bold">{t.addAlbum}</Dialog.Title>
        <input
          value={name}
          onChange={({ target }) => setName(target.value)}
          aria-label={t.albumName}
          placeholder={t.albumName}
          maxLength={50}
          enterKeyHint="done"
          autoComplete="off"
          className="h-48 w-full rounded-12 px-16 text-16 text-ellipsis inset-ring-1 inset-ring-accessible-primary outline-none placeholder:text-grey-600 focus-visible:inset-ring-2"
        />
        <div className="flex flex-wrap">
          <DialogButton onClick={() => close()}>{t.cancel}</DialogButton>
          <DialogButton type="submit" className="text-accessible-primary">
            {t.confirm}
          </DialogButton>
        </div>
      </form>
    </DialogCard>
  )
}
