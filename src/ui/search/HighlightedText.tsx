/*
 * Wraps the runs of a text that match the query in mark elements; an empty query leaves the text
 * as it is.
 */
import { findMatches } from '#/core/text-search'

export function HighlightedText({ text, query }: { text: string; query: string }) {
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
