import { create } from 'zustand'

import { currentUserId, onUserChange } from '#/backend/session'
import type { ArtistModel } from '#/models/artist'

/** A tap on a star that the backend has not answered yet. */
interface PendingBookmark {
  readonly isBookmarked: boolean
}

interface Bookmarks {
  readonly pending: ReadonlyMap<number, PendingBookmark>
  /** What has changed since the person came, in the order in which it did. */
  readonly changes: ReadonlyMap<number, boolean>
}

const untouched: Bookmarks = { pending: new Map(), changes: new Map() }

/** What the person has done with the stars. For every other artist the list knows. */
export const bookmarkStateProvider = create<Bookmarks>(() => untouched)

onUserChange(() => bookmarkStateProvider.setState(untouched))

/** Whether the star of an artist is filled; it follows a tap at once. */
export const useIsBookmarked = ({ id, isBookmarked }: ArtistModel): boolean =>
  bookmarkStateProvider(
    ({ pending, changes }) => pending.get(id)?.isBookmarked ?? changes.get(id) ?? isBookmarked === true,
  )

/** Shows a star as the person wants it. Answers what to call when it is known whether that could be done. */
export function setBookmark(artistId: number, isBookmarked: boolean): (isDone: boolean) => void {
  const [change, person] = [{ isBookmarked }, currentUserId()]
  bookmarkStateProvider.setState(({ pending }) => ({ pending: new Map(pending).set(artistId, change) }))
  return (isDone) =>
    bookmarkStateProvider.setState((before) => {
      if (currentUserId() !== person) return before
      const [pending, changes] = [new Map(before.pending), new Map(before.changes)]
      // A later tap on the same star stays.
      if (pending.get(artistId) === change) pending.delete(artistId)
      if (isDone) {
        changes.delete(artistId)
        changes.set(artistId, isBookmarked)
      }
      return { pending, changes }
    })
}

/** A new favourite ends the followed artists, who was one opens the others; the next load orders them again. */
export function applyBookmarkChanges(
  artists: readonly ArtistModel[],
  changes: ReadonlyMap<number, boolean>,
): readonly ArtistModel[] {
  const rows = [...artists]
  for (const [id, isBookmarked] of changes) {
    const place = rows.findIndex((artist) => artist.id === id)
    const artist = rows[place]
    if (!artist || (artist.isBookmarked === true) === isBookmarked) continue
    rows.splice(place, 1)
    const end = rows.findLastIndex((other) => other.isBookmarked) + 1
    const start = rows.findIndex((other) => !other.isBookmarked)
    rows.splice(isBookmarked ? end : start < 0 ? rows.length : start, 0, { ...artist, isBookmarked })
  }
  return rows
}
