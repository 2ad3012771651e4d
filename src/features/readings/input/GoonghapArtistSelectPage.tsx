import { create } from 'zustand'

import { onUserChange } from '#/backend/session'
import { ArtistSelectListView } from '#/features/artists'
import { useTexts } from '#/l10n'

import { startReading } from './start-reading'

/** What was sought last is still there when the same person chooses the next artist. */
const goonghapArtistSearchQueryProvider = create(() => ({ query: '' }))
onUserChange(() => goonghapArtistSearchQueryProvider.setState({ query: '' }))

/** Chooses with whom a new reading is. */
export function GoonghapArtistSelectPage() {
  const t = useTexts()
  const query = goonghapArtistSearchQueryProvider((state) => state.query)
  return (
    <ArtistSelectListView
      scope="kpopOnly"
      query={query}
      onQueryChanged={(next) => goonghapArtistSearchQueryProvider.setState({ query: next })}
      bookmarkSectionTitle={t.ownArtists}
      hideHeadersWhileSearching
      onArtistTap={startReading}
    />
  )
}
