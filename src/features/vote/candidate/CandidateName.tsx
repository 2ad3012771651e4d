import type { JsonObject } from '#/core/json'
import { findMatches } from '#/core/text-search'
import { getLocaleTextFromJson, useLocale } from '#/l10n'
import type { VoteItemModel } from '#/models/vote'

import { artistOf } from './candidate'
import { findMatchingName } from './find-candidate'

interface CandidateNameProps {
  readonly item: VoteItemModel
  /** What the person searches for is marked, in the language in which it was found. */
  readonly query: string
}

/** An artist with their group in brackets, or a group. */
export function CandidateName({ item, query }: CandidateNameProps) {
  const locale = useLocale()
  const textOf = (name: JsonObject | undefined) =>
    (name && query && findMatchingName(name, query)) || getLocaleTextFromJson(name, locale)
  const artist = artistOf(item)
  const name = textOf(artist ? artist.name : item.artistGroup?.name)
  const group = textOf(artist?.artistGroup?.name)
  return (
    <span className="typo-body14B line-clamp-2 text-black">
      <Marked text={name} query={query} />
      {group && (
        <span className="typo-caption10SB text-grey-700">
          {' ('}
          <Marked text={group} query={query} />)
        </span>
      )}
    </span>
  )
}

function Marked({ text, query }: { text: string; query: string }) {
  if (!query) return text
  return findMatches(text, query).map((run, index) =>
    run.isMatch ? (
      <mark key={index} className="bg-primary/30 font-bold text-inherit">
        {run.text}
      </mark>
    ) : (
      run.text
    ),
  )
}
