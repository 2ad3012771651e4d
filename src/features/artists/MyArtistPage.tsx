/*
 * Shows the artist list with a search text that lives as long as this component, and hands star
 * taps to `toggleBookmark` without waiting for the outcome.
 */
import { useState } from 'react'

import { useTexts } from '#/l10n'

import { toggleBookmark } from './bookmarks/toggle-bookmark'
import { ArtistSelectListView } from './list/ArtistSelectListView'

export function MyArtistPage() {
  const t = useTexts()
  const [query, setQuery] = useState('')
  return (
    <ArtistSelectListView
      scope="kpopAndMusical"
      query={query}
      onQueryChanged={setQuery}
      bookmarkSectionTitle={t.bookmarks}
      onBookmarkToggle={(artist, isBookmarked) => void toggleBookmark(artist, isBookmarked)}
    />
  )
}
