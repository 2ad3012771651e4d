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
  /** As the user has typed it. If it is empty, all artists are listed. */
  readonly query: string
  readonly scope: ArtistSearchScope
  /** Sets `isBookmarked`, and lists the bookmarked artists first if the query is empty. */
  readonly includeBookmarks?: boolean
}

/** Matches the names of the artist and of the artist's group. */
export const filterArtistsByQuery = (artists: readonly ArtistModel[], query: string) =>
  artists.filter(({ name, artistGroup }) => isFoundIn([name, artistGroup?.name], query))

/** An infinite list of the matching artists, sorted by their names in the user's language. */
export function searchArtists(
  { query, scope, includeBookmarks = false }: ArtistSearch,
  userId = currentUserId(),
  locale = currentLocale(),
) {
  const text = query.trim()
  const bookmarksOf = includeBookmarks ? userId : null
  const listing = { scope, language: sortingLanguage(locale), bookmarksOf }

  async function fetchPage(after: Cursor | null): Promise<Page<ArtistModel>> {
    if (text === '') {
      const [bookmarked, { rows, next }] = await Promise.all([
        bookmarksOf && !after ? fetchBookmarkedArtists(bookmarksOf) : [],
        fetchArtists({ ...listing, bookmarksOf: null }, after),
      ])
      return { rows: [...bookmarked, ...rows], next }
    }
    if (!isSearchableQuery(text)) return { rows: [], next: null }
    const matches = filterArtistsByQuery(await queryClient.fetchQuery(allArtists(listing, userId)), text)
    const start = matches.findIndex(({ id }) => String(id) === after?.id) + 1
    const rows = matches.slice(start, start + PAGE_SIZE)
    return { rows, next: rows.length < PAGE_SIZE ? null : { value: null, id: String(rows.at(-1)!.id) } }
  }

  return {
    ...infiniteList(['searchArtists', userId, listing, text], fetchPage),
    // The sorted list contains the bookmarked artists again.
    select: withoutDuplicateArtists,
    staleTime: SEARCH_CACHE_TIME,
    gcTime: SEARCH_CACHE_TIME,
  }
}

const withoutDuplicateArtists = withoutDuplicates((artist: ArtistModel) => artist.id)

/** For a `PagedList`. Searches again when the user or the language changes. */
export const useArtistSearch = (search: ArtistSearch) =>
  useInfiniteQuery(searchArtists(search, useUserId(), useLocale()))

/** For a change of bookmarks. The next search fetches again, but a list on screen is not refetched. */
export function clearArtistSearchCache(): void {
  for (const queryKey of [['searchArtists'], ['allArtists']]) {
    queryClient.removeQueries({ queryKey, type: 'inactive' })
    void queryClient.invalidateQueries({ queryKey, refetchType: 'none' })
  }
}
