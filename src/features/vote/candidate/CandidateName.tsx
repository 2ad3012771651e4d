import { findMatchingArtistName, findMatchingLocalizedName, useLocale } from '#/l10n'
import type { VoteItemModel } from '#/models/vote'
import { HighlightedText } from '#/ui/search/HighlightedText'

import { artistOf } from './candidate'

interface CandidateNameProps {
  readonly item: VoteItemModel
  /** Highlights the match, and shows the name in the language that matched. */
  readonly query: string
}

/** The artist with the group in brackets, or a group alone. */
export function CandidateName({ item, query }: CandidateNameProps) {
  const locale = useLocale()
  const artist = artistOf(item)
  const name = findMatchingArtistName((artist ?? item.artistGroup)?.name, query, locale)
  const group = findMatchingLocalizedName(artist?.artistGroup?.name, query, locale)
  return (
    <span className="typo-body14B line-clamp-4 text-black">
      <HighlightedText text={name} query={query} />
      {group && (
        <span className="typo-caption10SB text-grey-700">
          {' ('}
          <HighlightedText text={group} query={query} />)
        </span>
      )}
    </span>
  )
}
