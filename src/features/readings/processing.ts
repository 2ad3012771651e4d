import { invokeFunction, query } from '#/backend'
import { updateCached } from '#/backend/query-cache'
import { logger } from '#/core/logger'
import { pause } from '#/core/pause'
import type { GoonghapModel } from '#/models/goonghap'

import { goonghapProvider, reloadReading } from './readings'

const timeLimit = 30_000
const attempts = 3
const lookEvery = 3_000

/** The server may answer before it has finished. */
async function workOut(id: string): Promise<void> {
  await invokeFunction('goonghap', { body: { goonghap_id: id }, timeout: timeLimit })
  for (let waited = 0; (await reloadReading(id))?.status === 'pending'; waited += lookEvery) {
    if (waited >= timeLimit) throw new Error('The reading was not finished in time')
    await pause(lookEvery)
  }
}

/** The list says so too from now on. */
async function markFailed(reading: GoonghapModel, error: unknown): Promise<void> {
  const { id } = reading
  const errorMessage = `Failed after ${attempts} attempts: ${String(error)}`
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
  // Whoever asks again for one that has failed is there to decide about the next try.
  const last = status === 'pending' ? attempts : 1
  for (let attempt = 1; ; attempt++) {
    try {
      return await workOut(id)
    } catch (error) {
      logger.error(`Edge function error (attempt ${attempt}/${last})`, error)
      if (attempt < last) {
        await pause(2_000 * attempt)
        continue
      }
      // The server may have finished after the last time limit.
      const reading = await reloadReading(id)
      if (reading?.status === 'completed') return
      if (reading?.status === 'pending') await markFailed(reading, error)
      throw error
    }
  }
}

const running = new Map<string, Promise<void>>()

/** Once however many pages ask. It goes on without any page. */
function processOnce(reading: GoonghapModel): Promise<void> {
  const { id } = reading
  const work = running.get(id) ?? process(reading).finally(() => running.delete(id))
  running.set(id, work)
  return work
}

/** Has a reading worked out that still waits for it. */
export function startProcessing(reading: GoonghapModel): void {
  if (reading.status !== 'pending') return
  processOnce(reading).catch((error: unknown) => logger.error('A reading was not worked out', error))
}

/** Asks once more for a reading that could not be had. Fails where the server does not work it out. */
export async function retryProcessing(id: string): Promise<void> {
  const reading = await reloadReading(id)
  if (!reading || reading.status === 'completed') return
  await processOnce(reading)
  if ((await reloadReading(id))?.status === 'error') throw new Error('The reading was not worked out')
}
