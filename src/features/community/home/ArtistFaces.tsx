/*
 * Draws the followed artists as a scrollable row of buttons, and a placeholder of similar shape
 * for the time until they are known. The row keeps no state: the caller passes the selected id and
 * gets the pressed artist back. `aria-pressed` carries the selection for assistive technology and
 * also drives the styles, since the ring and the bold name depend on `group-aria-pressed`.
 * Removing the attribute or the `group` class would therefore remove the highlight as well.
 */
import { artistName } from '#/l10n'
import type { ArtistModel } from '#/models/artist'
import { ProfileImageContainer } from '#/ui/pictures/ProfileImageContainer'
import { ShimmerLoading, ShimmerOutline } from '#/ui/pictures/ShimmerLoading'

import { PostsSkeleton } from '../posts/PostsSkeleton'

interface ArtistFacesProps {
  readonly artists: readonly ArtistModel[]
  /**
   * The id of an artist, not a position in the row. With `undefined` or an id that is not in
   * `artists`, no face is highlighted.
   */
  readonly selected: number | undefined
  /**
   * Also called when the selected artist is pressed again.
   */
  readonly onSelected: (artist: ArtistModel) => void
}

/** A row with the artists that the user follows. One of them is selected. */
export const ArtistFaces = ({ artists, selected, onSelected }: ArtistFacesProps) => (
  <div className="flex gap-x-14 overflow-x-auto px-4 no-scrollbar">
    {artists.map((artist) => (
      <button
        key={artist.id}
        type="button"
        aria-pressed={artist.id === selected}
        onClick={() => onSelected(artist)}
        className="press group w-88 shrink-0"
      >
        <span className="mx-auto block w-fit rounded-full border-4 border-transparent p-1 group-aria-pressed:border-primary">
          <ProfileImageContainer avatarUrl={artist.image} width={54} height={54} borderRadius={27} />
        </span>
        <span className="mt-2 line-clamp-2 text-center text-12 wrap-anywhere group-aria-pressed:font-bold group-aria-pressed:text-accessible-primary">
          {artistName(artist.name)}
        </span>
      </button>
    ))}
  </div>
)

/** Includes the skeleton of the selected artist's posts, which are shown below. */
export const ArtistFacesSkeleton = () => (
  <>
    <ShimmerOutline className="flex gap-x-14 px-4">
      {[1, 2, 3, 4].map((face) => (
        <span key={face} className="grid w-88 shrink-0 justify-items-center gap-7 pt-5">
          <ShimmerLoading className="size-54 rounded-full" />
          <ShimmerLoading className="h-14 w-48 rounded-4" />
        </span>
      ))}
    </ShimmerOutline>
    <PostsSkeleton count={3} className="mt-19 px-16" />
  </>
)
