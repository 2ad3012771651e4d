import { invokeFunction, query } from '#/backend'
import { updateCached } from '#/backend/query-cache'
import { logger } from '#/core/logger'
import { pause } from '#/core/pause'
import type { GoonghapModel } from '#/models/goonghap'

import { goonghapProvider, reloadReading } from './readings'

const MAX_ATTEMPTS = 3
/** In milliseconds. */
const TIMEOUT = 30_000
const POLL_INTERVAL = 3_000

/** Polls after the response, because the server may still be processing the reading. */
async function invokeAndPoll(id: string): Promise<void> {
  await invokeFunction('goonghap', { body: { goonghap_id: id }, timeout: TIMEOUT })
  for (let waited = 0; (await reloadReading(id))?.status === 'pending'; waited += POLL_INTERVAL) {
    if (waited >= TIMEOUT) throw new Error('Processing the reading timed out')
    await pause(POLL_INTERVAL)
  }
}

/** Stores the failure too, so that the list shows it. */
async function markFailed(reading: GoonghapModel, error: unknown): Promise<void> {
  const { id } = reading
  const errorMessage = `Failed after ${MAX_ATTEMPTS} attempts: ${String(error)}`
  updateCached(goonghapProvider(id), () => ({ ...reading, status: 'error' as const, errorMessage }))
  await query((db) =>
    db
      .from('goonghap_results')
      .update({ status: 'error', error_message: errorMessage })
      .eq('id', id)
      .eq('status', 'pending'),
  )
}

async function process({ id, status }: GoonghapModel): Promise<void> {
  // After a failure the user retries by hand, so one attempt is enough.
  const maxAttempts = status === 'pending' ? MAX_ATTEMPTS : 1
  for (let attempt = 1; ; attempt++) {
    try {
      return await invokeAndPoll(id)
    } catch (error) {
      logger.error(`Edge function error (attempt ${attempt}/${maxAttempts})`, error)
      if (attempt < maxAttempts) {
        await pause(2_000 * attempt)
        continue
      }
      // The server may have finished after the last timeout.
      const reading = await reloadReading(id)
      if (reading?.status === 'completed') return
      if (reading?.status === 'pending') await markFailed(reading, error)
      throw error
    }
  }
}

const running = new Map<string, Promise<void>>()

/** Concurrent calls share one run. It continues if its page is closed. */
function processOnce(reading: GoonghapModel): Promise<void> {
  const { id } = reading
  const run = running.get(id) ?? process(reading).finally(() => running.delete(id))
  running.set(id, run)
  return run
}

/** Processes a pending reading in the background. */
export function startProcessing(reading: GoonghapModel): void {
  if (reading.status !== 'pending') return
  processOnce(reading).catch((error: unknown) => logger.error('Processing a reading failed', error))
}

/** Processes a failed reading again. Rejects if it fails again. */
export async function retryProcessing(id: string): Promise<void> {
  const reading = await reloadReading(id)
  if (!reading || reading.status === 'completed') return
  await processOnce(reading)
  if ((await reloadReading(id))?.status === 'error') throw new Error('Processing the reading failed')
}
