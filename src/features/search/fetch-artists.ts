import { queryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { selectPage, parsePage, type Page, type Cursor } from '#/backend/pagination'
import { parseRows } from '#/backend/parse-rows'
import { ArtistModel } from '#/models/artist'

import { SEARCH_CACHE_TIME } from './searches'

export type ArtistSearchScope = 'kpopOnly' | 'musicalOnly' | 'kpopAndMusical'

interface Listing {
  readonly scope: ArtistSearchScope
  /** The artists are sorted by their names in this language. */
  readonly language: string
  /** The id of the user whose bookmarks set `isBookmarked`. */
  readonly bookmarksOf?: string | null
}

export const PAGE_SIZE = 20
/** The backend returns at most this number of rows. */
const MAX_ROWS = 1_000

const columns = 'id,name,image,birth_date,yy,mm,dd,gender,artist_group(id,name,image)'

const scopes: Readonly<Record<ArtistSearchScope, string>> = {
  kpopOnly: 'is_kpop.eq.true',
  musicalOnly: 'is_musical.eq.true',
  kpopAndMusical: 'is_kpop.eq.true,is_musical.eq.true',
}

/** Fetches the artists after the cursor, sorted by name. */
export async function fetchArtists(
  { scope, language, bookmarksOf }: Listing,
  after: Cursor | null,
  size = PAGE_SIZE,
): Promise<Page<ArtistModel>> {
  const request = { order: { column: `name->>${language}`, ascending: true }, after, size }
  const rows = await query((db) => {
    const artists = db
      .from('artist')
      .select(bookmarksOf ? `${columns},artist_user_bookmark(artist_id)` : columns)
      .neq('id', 0)
      .or(scopes[scope])
      .is('deleted_at', null)
    return selectPage(
      bookmarksOf ? artists.eq('artist_user_bookmark.user_id', bookmarksOf) : artists,
      request,
    ).overrideTypes<{ artist_user_bookmark?: unknown[] }[], { merge: false }>()
  })
  return parsePage(rows, request, (row) =>
    ArtistModel.fromJson({ ...row, isBookmarked: Boolean(row.artist_user_bookmark?.length) }),
  )
}

/** The latest bookmark first. */
export async function fetchBookmarkedArtists(userId: string): Promise<readonly ArtistModel[]> {
  const rows = await query((db) =>
    db
      .from('artist_user_bookmark')
      .select(`artist:artist_id!inner(${columns})`)
      .eq('user_id', userId)
      .neq('artist_id', 0)
      .is('artist.deleted_at', null)
      .order('created_at', { ascending: false })
      .overrideTypes<{ artist: object }[], { merge: false }>(),
  )
  return parseRows(rows, ({ artist }) => ArtistModel.fromJson({ ...artist, isBookmarked: true }))
}

/** Fetches all artists for a search on the phone: the backend cannot search in all languages or by Korean initials. */
export const allArtists = (listing: Listing, userId: string | null) =>
  queryOptions({
    queryKey: ['allArtists', userId, listing],
    async queryFn() {
      const artists: ArtistModel[] = []
      let after: Cursor | null = null
      do {
        const page: Page<ArtistModel> = await fetchArtists(listing, after, MAX_ROWS)
        artists.push(...page.rows)
        after = page.next
      } while (after)
      return artists
    },
    staleTime: SEARCH_CACHE_TIME,
    gcTime: SEARCH_CACHE_TIME,
  })
