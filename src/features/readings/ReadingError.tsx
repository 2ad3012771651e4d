/*
 * Shows a message in a card with an error icon, or a general text if the message is null.
 */
import { useTexts } from '#/l10n'
import { ErrorIcon } from '#/ui/icons'

/** Why there is no result. */
export function ReadingError({ message }: { message: string | null }) {
  const t = useTexts()
  return (
    <p className="flex flex-col items-center gap-8 rounded-20 bg-white p-24 text-center wrap-anywhere shadow-card">
      <ErrorIcon aria-hidden className="size-28 text-grey-600" />
      {message ?? t.errorOccurred}
    </p>
  )
}
