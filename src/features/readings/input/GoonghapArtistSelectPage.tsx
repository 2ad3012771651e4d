import { create } from 'zustand'

import { ArtistSelectListView } from '#/features/artists'
import { useTexts } from '#/l10n'
import { artistBirthDate, type ArtistModel } from '#/models/artist'
import { goonghapInputPage, pushCommunityPage } from '#/navigation'
import { SnackbarUtil } from '#/ui/notices/SnackbarUtil'

import { useReadingChrome } from '../use-reading-chrome'

/** What was sought last is still there when the next artist is chosen. */
const goonghapArtistSearchQueryProvider = create(() => ({ query: '' }))

/** Chooses with whom a new reading is. */
export function GoonghapArtistSelectPage() {
  const t = useTexts()
  useReadingChrome(t.viewNewGoonghap)
  const query = goonghapArtistSearchQueryProvider((state) => state.query)
  const choose = (artist: ArtistModel) => {
    if (artistBirthDate(artist)) pushCommunityPage(goonghapInputPage({ artist }))
    else SnackbarUtil.showErrorSnackbar(t.artistBirthDateMissing)
  }
  return (
    <ArtistSelectListView
      scope="kpopOnly"
      query={query}
      onQueryChanged={(next) => goonghapArtistSearchQueryProvider.setState({ query: next })}
      bookmarkSectionTitle={t.ownArtists}
      hideHeadersWhileSearching
      onArtistTap={choose}
    />
  )
}
