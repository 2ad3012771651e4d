import { useEffect, useEffectEvent } from 'react'

import { watchRows } from '#/backend/live-rows'
import { useSeenAgain } from '#/navigation'

/** Reads anew when the operators have done something, and when the page is seen again. */
export function useLiveThreads(channel: string, filter: string, refetch: () => unknown): void {
  const read = useEffectEvent(refetch)
  useEffect(() => watchRows(channel, { table: 'qna_threads', filter }, () => read()), [channel, filter])
  useSeenAgain(refetch)
}
