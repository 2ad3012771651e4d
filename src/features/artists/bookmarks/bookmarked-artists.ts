/*
 * Defines the cached queries for a user's followed artists and for a single artist, and a hook
 * that reads the list for the signed-in user. The user id is part of the list's key, so each
 * account has its own cache entry, which `toggleBookmark` updates after a write.
 */
import { queryOptions, useQuery } from '@tanstack/react-query'

import { query } from '#/backend'
import { TWO_MINUTES, UNTIL_SIGN_OUT } from '#/backend/query-client'
import { currentUserId, useUserId } from '#/backend/session'
import { fetchBookmarkedArtists } from '#/features/search'
import { ArtistModel } from '#/models/artist'
import { useOnReturn } from '#/navigation'

/** The artists that the user follows, the latest first. */
export const asyncBookmarkedArtistsProvider = (userId = currentUserId()) =>
  queryOptions({
    queryKey: ['asyncBookmarkedArtistsProvider', userId],
    queryFn: async (): Promise<readonly ArtistModel[]> => (userId === null ? [] : fetchBookmarkedArtists(userId)),
    gcTime: UNTIL_SIGN_OUT,
    staleTime: 5_000,
  })

/** Refetches on return to the page: the user may have followed artists on another phone. */
export function useBookmarkedArtists() {
  const artists = useQuery(asyncBookmarkedArtistsProvider(useUserId()))
  useOnReturn(() => void artists.refetch())
  return artists
}

export const getArtistProvider = (artistId: number) =>
  queryOptions({
    queryKey: ['getArtistProvider', artistId],
    async queryFn() {
      // `maybeSingle` yields null if no row matches. The throw below turns that into a failed
      // query, so a reader with `data` has a real artist.
      const row = await query((db) => db.from('artist').select('*').eq('id', artistId).maybeSingle())
      if (!row) throw new Error(`There is no artist ${artistId}`)
      return ArtistModel.fromJson(row)
    },
    gcTime: TWO_MINUTES,
  })
