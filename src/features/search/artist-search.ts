import { useInfiniteQuery } from '@tanstack/react-query'

import { queryClient } from '#/backend'
import { infiniteList, withoutDuplicates, type Page, type Cursor } from '#/backend/pagination'
import { currentUserId, useUserId } from '#/backend/session'
import { isFoundIn, isSearchableQuery } from '#/core/text-search'
import { currentLocale, useLocale } from '#/l10n'
import type { ArtistModel } from '#/models/artist'

import { allArtists, fetchArtists, fetchBookmarkedArtists, PAGE_SIZE, type ArtistSearchScope } from './fetch-artists'
import { SEARCH_CACHE_TIME, sortingLanguage } from './searches'

export interface ArtistSearch {
  /** As it was typed; without one all artists are listed. */
  readonly query: string
  readonly scope: ArtistSearchScope
  /** Tells whom the person has bookmarked, and lists those first while nothing is sought. */
  readonly includeBookmarks?: boolean
}

/** The artists of whom a name, or a name of their group, matches the query. */
export const filterArtistsByQuery = (artists: readonly ArtistModel[], query: string) =>
  artists.filter(({ name, artistGroup }) => isFoundIn([name, artistGroup?.name], query))

/** One person's search in one language: the artists by name, page after page. */
export function searchArtists(
  { query, scope, includeBookmarks = false }: ArtistSearch,
  userId = currentUserId(),
  locale = currentLocale(),
) {
  const text = query.trim()
  const follower = includeBookmarks ? userId : null
  const listing = { scope, language: sortingLanguage(locale), follower }

  async function fetchPage(after: Cursor | null): Promise<Page<ArtistModel>> {
    if (text === '') {
      const [bookmarked, { rows, next }] = await Promise.all([
        follower && !after ? fetchBookmarkedArtists(follower) : [],
        fetchArtists({ ...listing, follower: null }, after),
      ])
      return { rows: [...bookmarked, ...rows], next }
    }
    if (!isSearchableQuery(text)) return { rows: [], next: null }
    const found = filterArtistsByQuery(await queryClient.fetchQuery(allArtists(listing, userId)), text)
    const start = found.findIndex(({ id }) => String(id) === after?.id) + 1
    const rows = found.slice(start, start + PAGE_SIZE)
    return { rows, next: rows.length < PAGE_SIZE ? null : { value: null, id: String(rows.at(-1)!.id) } }
  }

  return {
    ...infiniteList(['searchArtists', userId, listing, text], fetchPage),
    // Whoever is bookmarked comes again at their place among the names.
    select: withoutArtistsShown,
    staleTime: SEARCH_CACHE_TIME,
    gcTime: SEARCH_CACHE_TIME,
  }
}

const withoutArtistsShown = withoutDuplicates((artist: ArtistModel) => artist.id)

/** For a `PagedList`; it follows the person and the language. */
export const useArtistSearch = (search: ArtistSearch) =>
  useInfiniteQuery(searchArtists(search, useUserId(), useLocale()))

/** After a change of bookmarks: the next search asks anew, while a list on screen stays as it is. */
export function clearArtistSearchCache(): void {
  for (const queryKey of [['searchArtists'], ['allArtists']]) {
    queryClient.removeQueries({ queryKey, type: 'inactive' })
    void queryClient.invalidateQueries({ queryKey, refetchType: 'none' })
  }
}
