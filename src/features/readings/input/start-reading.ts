import { texts } from '#/l10n'
import { artistBirthDate, type ArtistModel } from '#/models/artist'
import { goonghapInputPage, pushCommunityPage } from '#/navigation'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'

/** Goes on to the person's own data; without the artist's birthday there is nothing to read. */
export function startReading(artist: ArtistModel): void {
  if (artistBirthDate(artist)) pushCommunityPage(goonghapInputPage({ artist }))
  else SnackbarUtil.showErrorSnackbar(texts().artistBirthDateMissing)
}
