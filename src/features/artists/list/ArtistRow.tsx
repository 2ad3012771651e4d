/*
 * Draws one artist with picture, name, group and, if wanted, a star. The star and the frame follow
 * `useIsBookmarked`, while the margin follows the flag in the `artist` prop, so a tap recolours
 * the row before the list moves it. Taps are only reported through the callbacks: the row changes
 * no bookmark itself. The outer element carries the ref of `useFlipAnimation`, which is why the
 * heading glides along with the row.
 */
import type { ReactNode } from 'react'

import { findMatchingArtistName, findMatchingLocalizedName } from '#/l10n'
import type { ArtistModel } from '#/models/artist'
import { ProfileImageContainer } from '#/ui/pictures/ProfileImageContainer'
import { HighlightedText } from '#/ui/search/HighlightedText'

import { useIsBookmarked } from '../bookmarks/bookmark-state'
import { StarButton } from './StarButton'
import { useFlipAnimation } from './use-flip-animation'

interface ArtistRowProps {
  readonly artist: ArtistModel
  /** Rendered above the row, and moves with it. */
  readonly heading: ReactNode
  /** Any value that changes when the rows are reordered. */
  readonly order: unknown
  readonly query: string
  /**
   * Asks for a line below the row. A followed artist gets the frame instead.
   */
  readonly hasLine: boolean
  readonly onTap: ((artist: ArtistModel) => void) | undefined
  readonly onBookmarkToggle: ((artist: ArtistModel, isBookmarked: boolean) => void) | undefined
}

/** Has a star button if `onBookmarkToggle` is set. */
export function ArtistRow({ artist, heading, order, query, hasLine, onTap, onBookmarkToggle }: ArtistRowProps) {
  const { id, image, name, artistGroup } = artist
  const row = useFlipAnimation(order)
  // Without a star button the row is never framed, even if the user follows the artist.
  const isBookmarked = useIsBookmarked(artist) && onBookmarkToggle !== undefined
  // Changes when the rows are sorted, not with the star: the rows below would move under the next tap.
  const hasMargin = artist.isBookmarked && onBookmarkToggle
  // Passed to both the highlight and the star's label, so a screen reader announces the name that
  // is on the screen.
  const shownName = findMatchingArtistName(name, query)
  // An artist may have no group. The second line is then left out.
  const group = findMatchingLocalizedName(artistGroup?.name, query)
  // A button only if a tap does something. The star button is placed beside this element and not
  // inside it, because HTML does not allow a button within a button.
  const Content = onTap ? 'button' : 'div'
  return (
    <div ref={row}>
      {heading}
      <div
        className={`mx-16 flex min-h-68 items-center gap-12 px-12 py-8 ${hasMargin ? 'my-4' : ''} ${
          isBookmarked
            ? 'rounded-12 bg-primary/5 inset-ring-1 inset-ring-primary/30'
            : hasLine
              ? 'border-b border-grey-200'
              : ''
        }`}
      >
        <Content
          {...(onTap && { type: 'button', onClick: () => onTap(artist) })}
          className="flex min-w-0 grow items-center gap-12 self-stretch text-left"
        >
          <ProfileImageContainer
            avatarUrl={image ?? `artist/${id}/image.png`}
            width={48}
            height={48}
            borderRadius={24}
          />
          <span className="min-w-0 grow">
            <span className="line-clamp-2 font-medium">
              <HighlightedText text={shownName} query={query} />
            </span>
            {group && (
              <span className="line-clamp-2 text-12 text-grey-700">
                <HighlightedText text={group} query={query} />
              </span>
            )}
          </span>
        </Content>
        {onBookmarkToggle && (
          <StarButton name={shownName} isOn={isBookmarked} onToggle={() => onBookmarkToggle(artist, !isBookmarked)} />
        )}
      </div>
    </div>
  )
}
