/*
 * Lays out an artist's picture, name and group, with room at the end for whatever the caller
 * passes as children, such as a status or a request button. If `formatArtistDisplayName` gives an
 * empty text for the artist, `artistName` supplies the name instead.
 */
import type { ReactNode } from 'react'

import { artistName } from '#/l10n'
import type { ArtistModel } from '#/models/artist'
import { ProfileImageContainer } from '#/ui/pictures/ProfileImageContainer'
import { HighlightedText } from '#/ui/search/HighlightedText'

import { formatArtistDisplayName } from './artist-names'

interface ArtistLineProps {
  readonly artist: ArtistModel
  /** Of the image, in points (`ui/pictures/points`). */
  readonly size: number
  /**
   * Highlighted in both the name and the group. Lists that are not the result of a search leave it
   * out.
   */
  readonly query?: string
  readonly children: ReactNode
}

/** Shows an artist and the group in Korean and English. In a narrow row the children wrap below. */
export function ArtistLine({ artist, size, query = '', children }: ArtistLineProps) {
  // Empty or undefined if there is no group name to show, and the second line is then left out.
  // Unlike the artist's name it has no fallback.
  const group = artist.artistGroup && formatArtistDisplayName(artist.artistGroup.name)
  return (
    <div className="flex min-w-0 grow flex-wrap items-center gap-x-12 gap-y-8">
      <ProfileImageContainer avatarUrl={artist.image} width={size} height={size} borderRadius={size / 2} />
      <span className="min-w-[min(12ch,100%)] grow basis-0 wrap-anywhere break-keep">
        <span className="line-clamp-4 typo-caption12B">
          <HighlightedText text={formatArtistDisplayName(artist.name) || artistName(artist.name)} query={query} />
        </span>
        {group && (
          <span className="mt-4 line-clamp-4 typo-caption12R text-grey-700">
            <HighlightedText text={group} query={query} />
          </span>
        )}
      </span>
      <span className="ml-auto">{children}</span>
    </div>
  )
}
