import { useMutation, useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'

import { isNetworkError } from '#/backend'
import { useUserId } from '#/backend/session'
import type { GoonghapModel } from '#/models/goonghap'
import { useLeavePage } from '#/navigation'

import { retryProcessing, startProcessing } from './processing'
import { goonghapProvider } from './readings'

/** Why there is no result, and another try. */
export interface ReadingFailure {
  /** What became of the last try, if there was one, or that there is no connection. */
  readonly error: Error | null
  readonly retry: () => void
}

/** A reading as it stands now, for a page of its own, which goes when its owner does. One that waits is worked out. */
export function useReading(goonghap: GoonghapModel) {
  const { id } = goonghap
  const userId = useUserId()
  const leave = useLeavePage()
  const isOwner = userId === goonghap.userId
  useEffect(() => {
    if (!isOwner) leave()
  })
  const { data, isError, isFetching, error: unread } = useQuery({ ...goonghapProvider(id, userId), enabled: isOwner })
  useEffect(() => {
    if (data) startProcessing(data)
  }, [data])
  const { mutate, error: refusal, isPending } = useMutation({ mutationFn: () => retryProcessing(id) })
  const reading = data ?? goonghap
  const isLost = isError && !isFetching && data?.status !== 'completed'
  const error = refusal ?? (isNetworkError(unread) ? unread : null)
  const failure: ReadingFailure | undefined =
    (isLost || reading.status === 'error') && !isPending ? { error, retry: mutate } : undefined
  return { reading, isKnown: Boolean(data), failure }
}
