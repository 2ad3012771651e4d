/*
 * Shows a search box above a paged list of artists, with the followed ones in a section of their
 * own. The caller owns `query`: typing goes out through `onQueryChanged`, and the new value comes
 * back as a prop and drives `useArtistSearch`. The loaded rows pass through `arrange`, which adds
 * the bookmark changes, and then each row gets its heading by comparison with the row before it.
 * The same `changes` object serves as the `order` of the rows, so a new one starts their glide.
 */
import { useCallback } from 'react'

import { useArtistSearch, type ArtistSearchScope } from '#/features/search'
import { useTexts } from '#/l10n'
import type { ArtistModel } from '#/models/artist'
import { PeopleIcon, StarFillIcon } from '#/ui/icons'
import { EmptyView } from '#/ui/lists/EmptyView'
import { PagedList } from '#/ui/lists/PagedList'
import { EnhancedSearchBox } from '#/ui/search/EnhancedSearchBox'

import { applyBookmarkChanges, useSettledChanges } from '../bookmarks/bookmark-state'
import { ArtistRow } from './ArtistRow'

interface ArtistSelectListViewProps {
  readonly scope: ArtistSearchScope
  readonly query: string
  readonly onQueryChanged: (query: string) => void
  readonly bookmarkSectionTitle: string
  /**
   * During a search this also turns off the grouping of followed artists and the lines between
   * rows, as all three depend on `hasHeadings`.
   */
  readonly hideHeadersWhileSearching?: boolean
  readonly onArtistTap?: (artist: ArtistModel) => void
  /** Adds a star button to every artist. */
  readonly onBookmarkToggle?: (artist: ArtistModel, isBookmarked: boolean) => void
}

const heading = 'flex min-h-40 items-center gap-8 px-16 font-semibold [&_svg]:size-18'

/** Lists the followed artists first, then all by name. A search filters both. */
export function ArtistSelectListView({
  scope,
  query,
  onQueryChanged,
  bookmarkSectionTitle,
  hideHeadersWhileSearching = false,
  onArtistTap,
  onBookmarkToggle,
}: ArtistSelectListViewProps) {
  const t = useTexts()
  // Spaces around the text do not count: "a" and "a " share one search and one list key, so typing
  // a space does not remount the list.
  const text = query.trim()
  const artists = useArtistSearch({ query: text, scope, includeBookmarks: true })
  const changes = useSettledChanges()
  const hasHeadings = !(hideHeadersWhileSearching && text)
  // Keeps its identity until the changes or the headings change, so a render for another reason
  // does not hand the list a new function.
  const arrange = useCallback(
    (rows: readonly ArtistModel[]) => {
      // The changes come before the sort, so that the sort works on their result.
      const artists = applyBookmarkChanges(rows, changes)
      // Search results are sorted by name only, so the followed artists have to be moved to the top.
      return hasHeadings ? artists.toSorted((a, b) => Number(b.isBookmarked) - Number(a.isBookmarked)) : artists
    },
    [changes, hasHeadings],
  )

  // A heading belongs to the first row of each section. With two followed artists and then others,
  // the rows at index 0 and 2 get one. If none is followed, only the heading for all artists
  // appears, at index 0 and without the top margin.
  const headingOf = ({ isBookmarked }: ArtistModel, before: ArtistModel | undefined) => {
    // `Boolean` makes a missing flag equal to false, so the two do not start a new section between
    // them.
    if (!hasHeadings || (before && Boolean(before.isBookmarked) === Boolean(isBookmarked))) return null
    return isBookmarked ? (
      <h2 className={`mb-4 bg-primary/8 text-accessible-primary ${heading}`}>
        <StarFillIcon /> {bookmarkSectionTitle}
      </h2>
    ) : (
      <h2 className={`bg-grey-100 text-grey-700 ${before ? 'mt-4' : ''} ${heading}`}>
        <PeopleIcon /> {t.allArtists}
      </h2>
    )
  }

  return (
    <div className="flex h-full flex-col">
      <EnhancedSearchBox
        hintText={t.searchArtist}
        initialText={query}
        onSearchChanged={onQueryChanged}
        className="mx-16 my-12 shrink-0 rounded-24"
      />
      <PagedList
        // Remounts for each search, so that the results start at the top.
        key={text}
        query={artists}
        keyOf={({ id }) => id}
        arrange={arrange}
        empty={<EmptyView isSearch={text !== ''} message={text ? t.noArtistsFoundFor(text) : t.noArtists} />}
        className="min-h-0 grow pb-safe-24"
      >
        {(artist, index, rows) => (
          <ArtistRow
            artist={artist}
            heading={headingOf(artist, rows[index - 1])}
            order={changes}
            query={text}
            hasLine={hasHeadings}
            onTap={onArtistTap}
            onBookmarkToggle={onBookmarkToggle}
          />
        )}
      </PagedList>
    </div>
  )
}
