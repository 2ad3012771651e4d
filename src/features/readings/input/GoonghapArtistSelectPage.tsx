import { create } from 'zustand'

import { onPersonChange } from '#/backend/session'
import { ArtistSelectListView } from '#/features/artists'
import { useTexts } from '#/l10n'

import { useReadingChrome } from '../use-reading-chrome'
import { readWith } from './read-with'

/** What was sought last is still there when the same person chooses the next artist. */
const goonghapArtistSearchQueryProvider = create(() => ({ query: '' }))
onPersonChange(() => goonghapArtistSearchQueryProvider.setState({ query: '' }))

/** Chooses with whom a new reading is. */
export function GoonghapArtistSelectPage() {
  const t = useTexts()
  useReadingChrome(t.viewNewGoonghap)
  const query = goonghapArtistSearchQueryProvider((state) => state.query)
  return (
    <ArtistSelectListView
      scope="kpopOnly"
      query={query}
      onQueryChanged={(next) => goonghapArtistSearchQueryProvider.setState({ query: next })}
      bookmarkSectionTitle={t.ownArtists}
      hideHeadersWhileSearching
      onArtistTap={readWith}
    />
  )
}
