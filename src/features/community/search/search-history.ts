import { useEffect, useRef, useState } from 'react'

import { text } from '#/core/record'
import { storedList } from '#/platform/preferences/stored-list'

const storedTerms = storedList('search_history', text)
const MAX_COUNT = 10

/**
 * Whether the user was still typing `term`. In Korean the last consonant of a syllable can move to the next syllable:
 * "받" becomes "바다".
 */
const isContinuedBy = (term: string, next: string) =>
  next.normalize('NFD').startsWith(term.normalize('NFD').slice(0, -1))

/** The last searches, newest first, stored on the phone. */
export function useSearchHistory() {
  const [terms, setTerms] = useState<readonly string[]>([])
  useEffect(() => void storedTerms.read().then(setTerms), [])
  /** The last search and the terms before it. If the user has paused within a word, the word replaces its beginning. */
  const last = useRef<{ readonly term: string; readonly before: readonly string[] }>(undefined)
  const change = (edit: (before: readonly string[]) => readonly string[]) =>
    void storedTerms.change(edit).then(setTerms)

  function add(term: string) {
    if (!term) return void (last.current = undefined)
    change((stored) => {
      const before = last.current && isContinuedBy(last.current.term, term) ? last.current.before : stored
      last.current = { term, before }
      return before.includes(term) ? before : [term, ...before].slice(0, MAX_COUNT)
    })
  }
  function remove(term: string) {
    last.current = undefined
    change((stored) => stored.filter((other) => other !== term))
  }
  return { terms, add, remove }
}
