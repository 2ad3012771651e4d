/*
 * Shows a badge on an image that is saved already, and otherwise a button that opens the album
 * sheet, or the login dialog for a guest.
 */
import { currentUserId } from '#/backend/session'
import { showRequireLoginDialog } from '#/features/account'
import { useTexts } from '#/l10n'
import type { ArticleImageModel } from '#/models/pic'
import { show } from '#/navigation'
import { ScrapFillIcon, ScrapIcon } from '#/ui/icons'

import { albumSheet } from './sheets'

/**
 * Shared, so that badge and button have the same place and size.
 */
const LOOK = 'absolute top-12 right-12 grid size-44 place-items-center rounded-full bg-white text-primary'

/** Saves the image to an album. If the user has saved it already, only a badge is shown. */
export function BookmarkButton({ image: { id, articleImageUser } }: { image: ArticleImageModel }) {
  const t = useTexts()
  // A missing list and an empty one both lead to the button.
  if (articleImageUser?.length) {
    return (
      <span role="img" aria-label={t.bookmarks} className={LOOK}>
        <ScrapFillIcon className="size-24" />
      </span>
    )
  }
  // The user is looked up on each press, so a sign-in since the last render counts.
  return (
    <button
      type="button"
      aria-label={t.saveLibrary}
      onClick={() => void (currentUserId() === null ? showRequireLoginDialog() : show(albumSheet({ imageId: id })))}
      className={`press ${LOOK}`}
    >
      <ScrapIcon className="size-24" />
    </button>
  )
}
