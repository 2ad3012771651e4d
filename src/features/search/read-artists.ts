import { queryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { containing, literal } from '#/backend/filter-text'
import type { Page } from '#/backend/pages'
import { readEach } from '#/backend/read-each'
import { ArtistModel } from '#/models/artist'
import type { ArtistSearchScope } from '#/models/enumerations'

import { KEPT_FOR_A_SEARCH } from './pages'

export interface Listing {
  readonly scope: ArtistSearchScope
  /** In whose order the names come. */
  readonly language: string
  /** Part of the Korean or the English name. */
  readonly text?: string
  /** Who is signed in, where the artists say whether that person has bookmarked them. */
  readonly follower?: string | null
}

export const PAGE_SIZE = 20
/** The most rows that the backend gives at once. */
const MOST_ROWS = 1_000

const columns = 'id,name,image,birth_date,yy,mm,dd,gender,artist_group(id,name,image)'

const scopes: Readonly<Record<ArtistSearchScope, string>> = {
  kpopOnly: 'is_kpop.eq.true',
  musicalOnly: 'is_musical.eq.true',
  kpopAndMusical: 'is_kpop.eq.true,is_musical.eq.true',
}

/** The rows behind an artist in the order of names, whoever has come or gone before them meanwhile. */
function following({ id, name }: ArtistModel, language: string): string {
  const [key, text] = [`name->>${language}`, name[language]]
  if (typeof text !== 'string') return `and(${key}.is.null,id.gt.${id})`
  return `${key}.gt.${literal(text)},${key}.is.null,and(${key}.eq.${literal(text)},id.gt.${id})`
}

/** The artists after the given one, by name. */
export async function fetchArtists(
  { scope, language, text, follower }: Listing,
  after?: ArtistModel | null,
  limit = PAGE_SIZE,
): Promise<Page<ArtistModel, ArtistModel>> {
  const rows = await query((db) => {
    let found = db
      .from('artist')
      .select(follower ? `${columns},artist_user_bookmark(artist_id)` : columns)
      .neq('id', 0)
      .or(scopes[scope])
      .is('deleted_at', null)
    if (text) found = found.or(`name->>ko.ilike.${containing(text)},name->>en.ilike.${containing(text)}`)
    if (follower) found = found.eq('artist_user_bookmark.user_id', follower)
    if (after) found = found.or(following(after, language))
    return found
      .order(`name->>${language}`, { nullsFirst: false })
      .order('id')
      .limit(limit)
      .overrideTypes<{ artist_user_bookmark?: unknown[] }[], { merge: false }>()
  })
  const artists = readEach(rows, (row) =>
    ArtistModel.fromJson({ ...row, isBookmarked: Boolean(row.artist_user_bookmark?.length) }),
  )
  return { rows: artists, next: rows.length < limit ? null : (artists.at(-1) ?? null) }
}

/** Whom a person has bookmarked, the latest first. */
export async function fetchBookmarkedArtists(userId: string): Promise<readonly ArtistModel[]> {
  const rows = await query((db) =>
    db
      .from('artist_user_bookmark')
      .select(`artist:artist_id(${columns},deleted_at)`)
      .eq('user_id', userId)
      .order('created_at', { ascending: false })
      .overrideTypes<{ artist: object | null }[], { merge: false }>(),
  )
  const artists = rows.flatMap(({ artist }) => artist ?? [])
  return readEach(artists, (artist) => ArtistModel.fromJson({ ...artist, isBookmarked: true })).filter(
    ({ id, deletedAt }) => id !== 0 && deletedAt === null,
  )
}

/** Every artist at once, for what only the phone can compare. */
export const allArtists = (listing: Listing, userId: string | null) =>
  queryOptions({
    queryKey: ['allArtists', userId, listing],
    async queryFn() {
      const artists: ArtistModel[] = []
      let after: ArtistModel | null = null
      do {
        const page: Page<ArtistModel, ArtistModel> = await fetchArtists(listing, after, MOST_ROWS)
        artists.push(...page.rows)
        after = page.next
      } while (after)
      return artists
    },
    staleTime: KEPT_FOR_A_SEARCH,
    gcTime: KEPT_FOR_A_SEARCH,
  })
