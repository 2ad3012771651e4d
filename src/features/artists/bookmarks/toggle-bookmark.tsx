import { isNetworkError, query, queryClient, writeAndVerify } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { updateCached } from '#/backend/query-cache'
import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { withLock } from '#/core/with-lock'
import { clearArtistSearchCache } from '#/features/search'
import { texts } from '#/l10n'
import type { ArtistModel } from '#/models/artist'
import { showOverlayNotification } from '#/ui/feedback/showOverlayNotification'

import { setBookmark } from './bookmark-state'
import { asyncBookmarkedArtistsProvider } from './bookmarked-artists'

const MAX_BOOKMARKS = 5
/** Of each request: a star that hangs holds up the next one. */
const soon = () => AbortSignal.timeout(10_000)

const tell = (message: string) =>
  showOverlayNotification(
    <p className="flex min-h-56 items-center justify-center bg-point px-16 py-12 text-center font-medium">{message}</p>,
  )

/** Whom the person follows. Those whom the operators have removed are in no list, and take no place that nobody could free. */
async function followedArtists(userId: string): Promise<readonly number[]> {
  const rows = await query((db) =>
    db
      .from('artist_user_bookmark')
      .select('artist_id,artist!inner(id)')
      .eq('user_id', userId)
      .is('artist.deleted_at', null)
      .abortSignal(soon()),
  )
  return parseRows(rows, ({ artist_id }) => artist_id)
}

/** False when the person follows as many artists as they may. */
async function writeBookmark(artistId: number, isBookmarked: boolean, userId: string): Promise<boolean> {
  if (isBookmarked) {
    const own = await followedArtists(userId)
    if (own.includes(artistId)) return true
    if (own.length >= MAX_BOOKMARKS) return false
  }
  const bookmark = { artist_id: artistId, user_id: userId }
  await writeAndVerify(
    () =>
      query((db) => {
        const bookmarks = db.from('artist_user_bookmark')
        return (isBookmarked ? bookmarks.insert(bookmark) : bookmarks.delete().match(bookmark)).abortSignal(soon())
      }),
    async () => (await followedArtists(userId)).includes(artistId) === isBookmarked,
  )
  return true
}

/** What else shows the followed artists follows without asking. */
function publish(artist: ArtistModel, isBookmarked: boolean, userId: string): void {
  updateCached(asyncBookmarkedArtistsProvider(userId), (artists) => {
    const others = artists.filter(({ id }) => id !== artist.id)
    return isBookmarked ? [{ ...artist, isBookmarked }, ...others] : others
  })
  clearArtistSearchCache()
}

async function change(artist: ArtistModel, isBookmarked: boolean, userId: string): Promise<boolean> {
  // Somebody else's star by now.
  if (currentUserId() !== userId) return false
  const t = texts()
  try {
    const isDone = await writeBookmark(artist.id, isBookmarked, userId)
    if (isDone) publish(artist, isBookmarked, userId)
    if (!isDone) tell(t.upToFiveArtists)
    else tell(isBookmarked ? t.bookmarkAdded : t.bookmarkRemoved)
    return isDone
  } catch (error) {
    logger.error('A bookmark was not changed', error)
    // It may have been after all: whoever asks next sees it.
    void queryClient.invalidateQueries(asyncBookmarkedArtistsProvider(userId))
    clearArtistSearchCache()
    tell(isNetworkError(error) ? `${t.errorOccurred} ${t.checkInternet}` : t.errorOccurred)
    return false
  }
}

/**
 * Follows an artist, or no longer. The star changes at once; the changes go out one after the other, or two quick taps
 * with four stars would make six.
 */
export async function toggleBookmark(artist: ArtistModel, isBookmarked: boolean): Promise<void> {
  const userId = currentUserId()
  if (userId === null) return
  const settle = setBookmark(artist.id, isBookmarked)
  settle(await withLock(`bookmarks:${userId}`, () => change(artist, isBookmarked, userId)))
}
