import { useEffect, useState } from 'react'
import { create } from 'zustand'

import { currentUserId, onUserChange } from '#/backend/session'
import type { ArtistModel } from '#/models/artist'

/** A change whose request is in flight. */
interface PendingBookmark {
  readonly isBookmarked: boolean
}

interface Bookmarks {
  readonly pending: ReadonlyMap<number, PendingBookmark>
  /** All changes since the sign-in, the latest last. */
  readonly changes: ReadonlyMap<number, boolean>
}

const noChanges: Bookmarks = { pending: new Map(), changes: new Map() }

/** Overrides `isBookmarked` of the fetched artists. */
export const bookmarkStateProvider = create<Bookmarks>(() => noChanges)

onUserChange(() => bookmarkStateProvider.setState(noChanges))

/** Changes at once when the user taps the star. */
export const useIsBookmarked = ({ id, isBookmarked }: ArtistModel): boolean =>
  bookmarkStateProvider(
    ({ pending, changes }) => pending.get(id)?.isBookmarked ?? changes.get(id) ?? isBookmarked === true,
  )

/** In milliseconds. Users who change several stars tap faster. */
const SETTLE_TIME = 1_500

/** All changes, but only once the user pauses: if the rows moved earlier, the next tap would hit another artist. */
export function useSettledChanges(): Bookmarks['changes'] {
  const bookmarks = bookmarkStateProvider()
  const [settled, setSettled] = useState(bookmarks.changes)
  useEffect(() => {
    const timer = setTimeout(() => setSettled(bookmarks.changes), SETTLE_TIME)
    return () => clearTimeout(timer)
  }, [bookmarks])
  // The changes of the previous user must not last until the timer ends.
  return bookmarks.changes === noChanges.changes ? noChanges.changes : settled
}

/** Optimistic update. Returns a function to call with the outcome, which rolls a failed change back. */
export function setBookmark(artistId: number, isBookmarked: boolean): (isDone: boolean) => void {
  const [change, userId] = [{ isBookmarked }, currentUserId()]
  bookmarkStateProvider.setState(({ pending }) => ({ pending: new Map(pending).set(artistId, change) }))
  return (isDone) =>
    bookmarkStateProvider.setState((before) => {
      if (currentUserId() !== userId) return before
      const [pending, changes] = [new Map(before.pending), new Map(before.changes)]
      // Keeps a later change of the same artist.
      if (pending.get(artistId) === change) pending.delete(artistId)
      if (isDone) {
        changes.delete(artistId)
        changes.set(artistId, isBookmarked)
      }
      return { pending, changes }
    })
}

/** A newly followed artist becomes the last of the followed ones, an unfollowed one the first of the others. */
export function applyBookmarkChanges(
  artists: readonly ArtistModel[],
  changes: ReadonlyMap<number, boolean>,
): readonly ArtistModel[] {
  const rows = [...artists]
  for (const [id, isBookmarked] of changes) {
    const index = rows.findIndex((artist) => artist.id === id)
    const artist = rows[index]
    if (!artist || (artist.isBookmarked === true) === isBookmarked) continue
    rows.splice(index, 1)
    const end = rows.findLastIndex((other) => other.isBookmarked) + 1
    const start = rows.findIndex((other) => !other.isBookmarked)
    rows.splice(isBookmarked ? end : start < 0 ? rows.length : start, 0, { ...artist, isBookmarked })
  }
  return rows
}
