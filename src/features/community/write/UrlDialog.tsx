/*
 * Shows a card with a single text field for a URL and gives the typed string back to the opener of
 * the overlay. The text stays in local state until the form is submitted, which closes the overlay
 * with it as the result.
 */
import { Dialog } from '@base-ui/react/dialog'
import { useState } from 'react'

import { useTexts } from '#/l10n'
import { useOverlay } from '#/navigation'
import { DialogButton, DialogCard } from '#/ui/dialogs/DialogCard'

export function UrlDialog({ title }: { title: string }) {
  const t = useTexts()
  const { close } = useOverlay<string>()
  const [url, setUrl] = useState('')
  return (
    <DialogCard>
      <form
        onSubmit={(event) => {
          // The browser's own submission would load a new page.
          event.preventDefault()
          // The text goes back exactly as typed, so a caller can receive a string that is not a
          // URL.
          close(url)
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
          value={url}
          onChange={({ target }) => setUrl(target.value)}
          className="mt-16 min-h-48 w-full rounded-12 px-16 text-14 caret-accessible-primary inset-ring-1 inset-ring-grey-300 outline-none placeholder:text-grey-600 focus:inset-ring-accessible-primary"
        />
        <DialogButton type="submit" className="mt-16 w-full text-accessible-primary">
          {t.confirm}
        </DialogButton>
      </form>
    </DialogCard>
  )
}
