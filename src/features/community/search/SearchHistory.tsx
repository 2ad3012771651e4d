import { useTexts } from '#/l10n'
import { CancelIcon } from '#/ui/icons'

interface SearchHistoryProps {
  readonly terms: readonly string[]
  readonly onChosen: (term: string) => void
  readonly onRemoved: (term: string) => void
}

/** The last searches. The user can repeat or delete each of them. */
export function SearchHistory({ terms, onChosen, onRemoved }: SearchHistoryProps) {
  const t = useTexts()
  return (
    <section className="p-16 pt-24">
      <h2 className="grid min-h-32 w-fit place-items-center rounded-16 px-16 py-4 text-14 font-bold text-accessible-primary inset-ring-1 inset-ring-primary">
        {t.recentSearches}
      </h2>
      <ul className="mt-24 flex flex-wrap gap-8">
        {terms.map((term, index) => (
          <li
            // The next term takes over the button of a removed one: `ignoreStrayTaps` would ignore a quick tap on another.
            key={index}
            className="flex max-w-full rounded-22 text-12 font-bold text-grey-700 inset-ring-1 inset-ring-grey-300"
          >
            <button type="button" onClick={() => onChosen(term)} className="press min-h-44 min-w-0 truncate pl-16">
              {term}
            </button>
            <button
              type="button"
              aria-label={`${t.delete} ${term}`}
              onClick={() => onRemoved(term)}
              className="press grid min-h-44 w-44 shrink-0 place-items-center"
            >
              <CancelIcon className="size-16" />
            </button>
          </li>
        ))}
      </ul>
    </section>
  )
}
