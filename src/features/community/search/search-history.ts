import { useEffect, useRef, useState } from 'react'

import { logger } from '#/core/logger'
import { globalStorage } from '#/platform/preferences'

const KEY = 'search_history'
const MAX_COUNT = 10

async function readHistory(): Promise<readonly string[]> {
  try {
    const terms: unknown = JSON.parse((await globalStorage.loadData(KEY)) ?? '[]')
    return Array.isArray(terms) ? terms.filter((term) => typeof term === 'string') : []
  } catch (error) {
    logger.error('The last searches cannot be read', error)
    return []
  }
}

/** Whether somebody was still writing the first text. Its last letter may have moved on, as in "받" and "바다". */
const becomes = (text: string, next: string) => next.normalize('NFD').startsWith(text.normalize('NFD').slice(0, -1))

/** What the person has searched for, the latest first; the phone keeps it. */
export function useSearchHistory() {
  const [terms, setTerms] = useState<readonly string[]>([])
  useEffect(() => void readHistory().then(setTerms), [])
  /** The last search, and what was known before it: whoever pauses in a word leaves no half of it behind. */
  const last = useRef<{ readonly term: string; readonly before: readonly string[] }>(undefined)

  function keep(next: readonly string[]) {
    setTerms(next)
    globalStorage
      .saveData(KEY, JSON.stringify(next))
      .catch((error: unknown) => logger.error('The last searches are known until the next start', error))
  }
  function add(term: string) {
    if (!term) return void (last.current = undefined)
    const before = last.current && becomes(last.current.term, term) ? last.current.before : terms
    last.current = { term, before }
    const next = before.includes(term) ? before : [term, ...before].slice(0, MAX_COUNT)
    if (next !== terms) keep(next)
  }
  function remove(term: string) {
    last.current = undefined
    keep(terms.filter((other) => other !== term))
  }
  return { terms, add, remove }
}
