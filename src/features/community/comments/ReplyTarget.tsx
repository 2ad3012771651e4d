/*
 * Names the person being replied to and offers a button to cancel. It holds no state: the parent
 * keeps the target, shows this bar only while there is one, and removes the target in `onCleared`.
 */
import { useTexts } from '#/l10n'
import { CancelIcon } from '#/ui/icons'

/** Shown above the comment field while the user writes a reply. */
export function ReplyTarget({ nickname, onCleared }: { nickname: string; onCleared: () => void }) {
  const t = useTexts()
  return (
    <p className="flex min-h-40 shrink-0 items-center justify-between bg-primary pl-16 typo-caption12B text-on-primary">
      <span className="min-w-0 truncate">{t.replyingTo(nickname)}</span>
      <button
        type="button"
        aria-label={t.cancel}
        onClick={onCleared}
        className="press tap-44 grid h-40 w-44 place-items-center"
      >
        <CancelIcon className="size-20" />
      </button>
    </p>
  )
}
