import { invokeFunction, query } from '#/backend'
import { queryClient } from '#/backend/query-client'
import { logger } from '#/core/logger'
import { pause } from '#/core/pause'
import type { GoonghapModel } from '#/models/goonghap'

import { goonghapProvider, reloadReading } from './readings'

const timeLimit = 30_000
const attempts = 3

/** The server may have finished after the last time limit, so it is asked first. */
async function giveUp(id: string, error: unknown): Promise<void> {
  const reading = await reloadReading(id)
  if (reading?.status !== 'pending') return
  const errorMessage = `Failed after ${attempts} attempts: ${String(error)}`
  queryClient.setQueryData(goonghapProvider(id).queryKey, { ...reading, status: 'error' as const, errorMessage })
  await query((db) =>
    db
      .from('goonghap_results')
      .update({ status: 'error', error_message: errorMessage })
      .eq('id', id)
      .eq('status', 'pending'),
  )
}

async function process(id: string): Promise<void> {
  for (let attempt = 1; ; attempt++) {
    try {
      await invokeFunction('goonghap', { body: { goonghap_id: id }, timeout: timeLimit })
      await reloadReading(id)
      return
    } catch (error) {
      logger.error(`Edge function error (attempt ${attempt}/${attempts})`, error)
      if (attempt === attempts) return giveUp(id, error)
      await pause(2_000 * attempt)
    }
  }
}

const running = new Map<string, Promise<void>>()

/** Has a reading worked out that still waits for it, once however many pages ask. It goes on without any page. */
export function startProcessing({ id, status }: GoonghapModel): void {
  if (status !== 'pending' || running.has(id)) return
  const work = process(id)
    .catch((error: unknown) => logger.error('A reading was not worked out', error))
    .finally(() => running.delete(id))
  running.set(id, work)
}
