import { useEffect, useRef, useState } from 'react'

import { logger } from '#/core/logger'
import { globalStorage } from '#/platform/preferences'

const KEY = 'search_history'
const MAX_COUNT = 10

async function loadHistory(): Promise<readonly string[]> {
  try {
    const terms: unknown = JSON.parse((await globalStorage.loadData(KEY)) ?? '[]')
    return Array.isArray(terms) ? terms.filter((term) => typeof term === 'string') : []
  } catch (error) {
    logger.error('Loading the search history failed', error)
    return []
  }
}

/**
 * Whether the user was still typing `text`. In Korean the last consonant of a syllable can move to the next syllable:
 * "받" becomes "바다".
 */
const isContinuedBy = (text: string, next: string) =>
  next.normalize('NFD').startsWith(text.normalize('NFD').slice(0, -1))

/** The last searches, newest first, stored on the phone. */
export function useSearchHistory() {
  const [terms, setTerms] = useState<readonly string[]>([])
  useEffect(() => void loadHistory().then(setTerms), [])
  /** The last search and the terms before it. If the user has paused within a word, the word replaces its beginning. */
  const last = useRef<{ readonly term: string; readonly before: readonly string[] }>(undefined)

  function save(next: readonly string[]) {
    setTerms(next)
    globalStorage
      .saveData(KEY, JSON.stringify(next))
      .catch((error: unknown) => logger.error('Storing the search history failed', error))
  }
  function add(term: string) {
    if (!term) return void (last.current = undefined)
    const before = last.current && isContinuedBy(last.current.term, term) ? last.current.before : terms
    last.current = { term, before }
    const next = before.includes(term) ? before : [term, ...before].slice(0, MAX_COUNT)
    if (next !== terms) save(next)
  }
  function remove(term: string) {
    last.current = undefined
    save(terms.filter((other) => other !== term))
  }
  return { terms, add, remove }
}
