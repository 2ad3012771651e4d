/*
 * Lets the user search for an artist and starts a reading with the one tapped. The search text
 * lives in a store outside the component, so it survives leaving the page.
 */
import { create } from 'zustand'

import { onUserChange } from '#/backend/session'
import { ArtistSelectListView } from '#/features/artists'
import { useTexts } from '#/l10n'

import { startReading } from './start-reading'

/** Keeps the last search for the next reading, until the user signs in or out. */
const goonghapArtistSearchQueryProvider = create(() => ({ query: '' }))
// Registered once when the module loads, so the reset also works while the page is closed.
onUserChange(() => goonghapArtistSearchQueryProvider.setState({ query: '' }))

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
