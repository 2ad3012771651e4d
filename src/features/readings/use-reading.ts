import { useMutation, useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'

import { isNetworkError } from '#/backend'
import { useUserId } from '#/backend/session'
import type { GoonghapModel } from '#/models/goonghap'
import { useLeavePage } from '#/navigation'

import { retryProcessing, startProcessing } from './processing'
import { goonghapProvider } from './readings'

export interface ReadingFailure {
  /** The error of the last retry, or a network error. Null if the reading failed before and was not retried. */
  readonly error: Error | null
  readonly retry: () => void
}

/** Fetches a reading for its page, and processes it if it is pending. Closes the page when the owner signs out. */
export function useReading(goonghap: GoonghapModel) {
  const { id } = goonghap
  const userId = useUserId()
  const leave = useLeavePage()
  const isOwner = userId === goonghap.userId
  useEffect(() => {
    if (!isOwner) leave()
  })
  const {
    data,
    isError,
    isFetching,
    error: fetchError,
  } = useQuery({ ...goonghapProvider(id, userId), enabled: isOwner })
  useEffect(() => {
    if (data) startProcessing(data)
  }, [data])
  const { mutate, error: retryError, isPending } = useMutation({ mutationFn: () => retryProcessing(id) })
  const reading = data ?? goonghap
  const isLost = isError && !isFetching && data?.status !== 'completed'
  const error = retryError ?? (isNetworkError(fetchError) ? fetchError : null)
  const failure: ReadingFailure | undefined =
    (isLost || reading.status === 'error') && !isPending ? { error, retry: mutate } : undefined
  return { reading, isLoaded: Boolean(data), failure }
}
