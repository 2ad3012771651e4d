import { useEffect, useEffectEvent } from 'react'

import { subscribeToRows } from '#/backend/realtime'
import { useOnReturn } from '#/navigation'

/** Reads anew when the operators have done something, and when the page is seen again. */
export function useLiveThreads(channel: string, filter: string, refetch: () => unknown): void {
  const read = useEffectEvent(refetch)
  useEffect(() => subscribeToRows(channel, { table: 'qna_threads', filter }, () => read()), [channel, filter])
  useOnReturn(refetch)
}
