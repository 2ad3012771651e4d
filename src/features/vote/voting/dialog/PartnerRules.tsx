/*
 * Turns the translated rules into a bulleted list inside a native details element, which opens and
 * closes without React state.
 */
import { useTexts } from '#/l10n'
import { ArrowDownIcon } from '#/ui/icons'

import { dailyBonusVoteLimit, starCandyPerVote } from '../partner-price'

/** Expandable. */
export function PartnerRules() {
  const t = useTexts()
  // The text has one rule per line. Leading hyphens go because the list draws its own bullets, and
  // blank lines are dropped: "- a", "" and "- b" become "a" and "b".
  const rules = t
    .orzaRules(dailyBonusVoteLimit, starCandyPerVote)
    .split('\n')
    .map((line) => line.replace(/^-/, '').trim())
    .filter(Boolean)
  return (
    <details className="voting-rules group">
      <summary className="mx-auto flex min-h-48 w-fit cursor-pointer list-none items-center gap-4 text-12 font-medium text-grey-700 [&::-webkit-details-marker]:hidden">
        <span className="underline underline-offset-2">{t.votingLimit}</span>
        <ArrowDownIcon aria-hidden className="size-16 transition-[rotate] duration-200 group-open:rotate-180" />
      </summary>
      <ul className="flex list-disc flex-col gap-4 pb-8 pl-16 text-12/18 marker:text-grey-500">
        {rules.map((rule) => (
          <li key={rule}>{rule}</li>
        ))}
      </ul>
    </details>
  )
}
