import { BackendError, query, queryClient } from '#/backend'
import { readEach } from '#/backend/read-each'
import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { withTimeLimit } from '#/core/time-limit'
import { clearArtistSearchCache } from '#/features/search'
import { texts } from '#/l10n'
import type { ArtistModel } from '#/models/artist'
import { showOverlayNotification } from '#/ui/notices/showOverlayNotification'

import { setBookmark } from './bookmark-state'
import { asyncBookmarkedArtistsProvider } from './bookmarked-artists'

const MOST_BOOKMARKS = 5
const TIME_LIMIT = 10_000

const tell = (message: string) =>
  showOverlayNotification(() => (
    <p className="flex min-h-56 items-center justify-center bg-point px-16 py-12 text-center font-medium">{message}</p>
  ))

/** False when the person follows as many artists as they may. */
async function bookmarkArtist(artistId: number, userId: string, signal: AbortSignal): Promise<boolean> {
  // Whom the operators have removed is in no list, and takes no place that nobody could free.
  const rows = await query((db) =>
    db
      .from('artist_user_bookmark')
      .select('artist_id,artist!inner(id)')
      .eq('user_id', userId)
      .is('artist.deleted_at', null)
      .abortSignal(signal),
  )
  const own = readEach(rows, ({ artist_id }) => artist_id)
  if (own.includes(artistId)) return true
  if (own.length >= MOST_BOOKMARKS) return false
  const bookmark = { artist_id: artistId, user_id: userId }
  await query((db) => db.from('artist_user_bookmark').insert(bookmark).abortSignal(signal))
  return true
}

async function unBookmarkArtist(artistId: number, userId: string, signal: AbortSignal): Promise<boolean> {
  const bookmark = { artist_id: artistId, user_id: userId }
  await query((db) => db.from('artist_user_bookmark').delete().match(bookmark).abortSignal(signal))
  return true
}

/** What else shows the followed artists follows without asking. */
function publish(artist: ArtistModel, isBookmarked: boolean, userId: string): void {
  const { queryKey } = asyncBookmarkedArtistsProvider(userId)
  void queryClient.cancelQueries({ queryKey })
  queryClient.setQueryData(queryKey, (artists) => {
    const others = artists?.filter(({ id }) => id !== artist.id)
    return isBookmarked && others ? [{ ...artist, isBookmarked }, ...others] : others
  })
  clearArtistSearchCache()
}

function failure(error: unknown): string {
  const t = texts()
  const isLost = !(error instanceof BackendError) || error.kind === 'NetworkError'
  return isLost ? `${t.errorOccurred} ${t.checkInternet}` : t.errorOccurred
}

async function change(artist: ArtistModel, isBookmarked: boolean, userId: string): Promise<boolean> {
  // Somebody else's star by now.
  if (currentUserId() !== userId) return false
  const write = isBookmarked ? bookmarkArtist : unBookmarkArtist
  try {
    const isDone = await withTimeLimit(TIME_LIMIT, (signal) => write(artist.id, userId, signal), 'No star in time')
    if (isDone) publish(artist, isBookmarked, userId)
    if (!isDone) tell(texts().upToFiveArtists)
    else tell(isBookmarked ? texts().bookmarkAdded : texts().bookmarkRemoved)
    return isDone
  } catch (error) {
    logger.error('A bookmark was not changed', error)
    // Only the answer may have been lost.
    void queryClient.invalidateQueries(asyncBookmarkedArtistsProvider(userId))
    clearArtistSearchCache()
    tell(failure(error))
    return false
  }
}

let last: Promise<unknown> = Promise.resolve()

/**
 * Follows an artist, or no longer. The star changes at once; the changes go out one after the other, or two quick taps
 * with four stars would make six.
 */
export async function toggleBookmark(artist: ArtistModel, isBookmarked: boolean): Promise<void> {
  const userId = currentUserId()
  if (userId === null) return
  const settle = setBookmark(artist.id, isBookmarked)
  const turn = last.then(() => change(artist, isBookmarked, userId))
  last = turn
  settle(await turn)
}
