import { texts } from '#/l10n'
import { artistBirthDate, type ArtistModel } from '#/models/artist'
import { goonghapInputPage, pushCommunityPage } from '#/navigation'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'

/** Opens the form for a new reading, which needs the artist's birth date. */
export function startReading(artist: ArtistModel): void {
  if (artistBirthDate(artist)) pushCommunityPage(goonghapInputPage({ artist }))
  else SnackbarUtil.showErrorSnackbar(texts().artistBirthDateMissing)
}
