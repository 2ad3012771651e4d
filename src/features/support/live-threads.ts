import { useEffect, useEffectEvent } from 'react'

import { subscribeToRows } from '#/backend/realtime'
import { useOnReturn } from '#/navigation'

/** Refetches when support has changed an inquiry, and when the user returns to the page. */
export function useLiveThreads(channel: string, filter: string, refetch: () => unknown): void {
  const onChange = useEffectEvent(refetch)
  useEffect(() => subscribeToRows(channel, { table: 'qna_threads', filter }, () => onChange()), [channel, filter])
  useOnReturn(refetch)
}
