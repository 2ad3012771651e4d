import { useEffect, useState } from 'react'

import { logger } from '#/core/logger'
import { globalStorage } from '#/platform/preferences'

const KEY = 'search_history'
const MOST = 10

async function readHistory(): Promise<readonly string[]> {
  try {
    const terms: unknown = JSON.parse((await globalStorage.loadData(KEY)) ?? '[]')
    return Array.isArray(terms) ? terms.filter((term) => typeof term === 'string') : []
  } catch (error) {
    logger.error('The last searches cannot be read', error)
    return []
  }
}

/** What the person has searched for, the latest first; the phone keeps it. */
export function useSearchHistory() {
  const [terms, setTerms] = useState<readonly string[]>([])
  useEffect(() => void readHistory().then(setTerms), [])
  const keep = (next: readonly string[]) => {
    setTerms(next)
    globalStorage
      .saveData(KEY, JSON.stringify(next))
      .catch((error: unknown) => logger.error('The last searches are known until the next start', error))
  }
  return {
    terms,
    add: (term: string) => terms.includes(term) || keep([term, ...terms].slice(0, MOST)),
    remove: (term: string) => keep(terms.filter((other) => other !== term)),
  }
}
