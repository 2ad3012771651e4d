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
/** For each request: the next change waits until the one before has ended. */
const requestTimeout = () => AbortSignal.timeout(10_000)

const notify = (message: string) =>
  showOverlayNotification(
    <p className="flex min-h-56 items-center justify-center bg-point px-16 py-12 text-center font-medium">{message}</p>,
  )

/** Leaves out deleted artists: the user cannot see them, so they must not count towards the limit. */
async function followedArtists(userId: string): Promise<readonly number[]> {
  const rows = await query((db) =>
    db
      .from('artist_user_bookmark')
      .select('artist_id,artist!inner(id)')
      .eq('user_id', userId)
      .is('artist.deleted_at', null)
      .abortSignal(requestTimeout()),
  )
  return parseRows(rows, ({ artist_id }) => artist_id)
}

/** Resolves to false if the user already follows the maximum of artists. */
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
        return (isBookmarked ? bookmarks.insert(bookmark) : bookmarks.delete().match(bookmark)).abortSignal(
          requestTimeout(),
        )
      }),
    async () => (await followedArtists(userId)).includes(artistId) === isBookmarked,
  )
  return true
}

/** Updates the other lists of followed artists without a request. */
function updateFollowedArtists(artist: ArtistModel, isBookmarked: boolean, userId: string): void {
  updateCached(asyncBookmarkedArtistsProvider(userId), (artists) => {
    const others = artists.filter(({ id }) => id !== artist.id)
    return isBookmarked ? [{ ...artist, isBookmarked }, ...others] : others
  })
  clearArtistSearchCache()
}

async function change(artist: ArtistModel, isBookmarked: boolean, userId: string): Promise<boolean> {
  // Another user has signed in while this change was waiting.
  if (currentUserId() !== userId) return false
  const t = texts()
  try {
    const isDone = await writeBookmark(artist.id, isBookmarked, userId)
    if (isDone) updateFollowedArtists(artist, isBookmarked, userId)
    if (!isDone) notify(t.upToFiveArtists)
    else notify(isBookmarked ? t.bookmarkAdded : t.bookmarkRemoved)
    return isDone
  } catch (error) {
    logger.error('Changing a bookmark failed', error)
    // The outcome may be unknown, so the next reader refetches.
    void queryClient.invalidateQueries(asyncBookmarkedArtistsProvider(userId))
    clearArtistSearchCache()
    notify(isNetworkError(error) ? `${t.errorOccurred} ${t.checkInternet}` : t.errorOccurred)
    return false
  }
}

/**
 * Optimistic update: the star changes at once and back if the request fails. The requests run sequentially, because two
 * concurrent ones could exceed the limit.
 */
export async function toggleBookmark(artist: ArtistModel, isBookmarked: boolean): Promise<void> {
  const userId = currentUserId()
  if (userId === null) return
  const finish = setBookmark(artist.id, isBookmarked)
  finish(await withLock(`bookmarks:${userId}`, () => change(artist, isBookmarked, userId)))
}
