import { queryOptions, useQuery } from '@tanstack/react-query'

import { query } from '#/backend'
import { TWO_MINUTES, UNTIL_SIGN_OUT } from '#/backend/query-client'
import { currentUserId, useUserId } from '#/backend/session'
import { fetchBookmarkedArtists } from '#/features/search'
import { ArtistModel } from '#/models/artist'

/** The artists that the user follows, the latest first. */
export const asyncBookmarkedArtistsProvider = (userId = currentUserId()) =>
  queryOptions({
    queryKey: ['asyncBookmarkedArtistsProvider', userId],
    queryFn: async (): Promise<readonly ArtistModel[]> => (userId === null ? [] : fetchBookmarkedArtists(userId)),
    gcTime: UNTIL_SIGN_OUT,
  })

export const useBookmarkedArtists = () => useQuery(asyncBookmarkedArtistsProvider(useUserId()))

export const getArtistProvider = (artistId: number) =>
  queryOptions({
    queryKey: ['getArtistProvider', artistId],
    async queryFn() {
      const row = await query((db) => db.from('artist').select('*').eq('id', artistId).maybeSingle())
      if (!row) throw new Error(`There is no artist ${artistId}`)
      return ArtistModel.fromJson(row)
    },
    gcTime: TWO_MINUTES,
  })
