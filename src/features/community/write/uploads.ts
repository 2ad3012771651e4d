import { create } from 'zustand'

import { uploadFile } from '#/backend/object-store'
import { logger } from '#/core/logger'
import { stripMetadata } from '#/platform/files/strip-metadata'
import { errorMessageOf } from '#/ui/feedback/error-message'

type Upload =
  | { readonly state: 'running'; readonly sent: number }
  | { readonly state: 'done'; readonly key: string }
  | { readonly state: 'failed'; readonly reason: string }

/**
 * The uploads of images, by id. They are outside React, so that they go on after the user has left the editor, and an
 * uploaded image that undo restores is not uploaded again.
 */
export const uploadsProvider = create<Readonly<Record<string, Upload>>>(() => ({}))

const files = new Map<string, File>()
const running = new Map<string, { readonly work: Promise<void>; readonly stop: () => void }>()

async function upload(id: string, file: File, signal: AbortSignal): Promise<void> {
  const update = (state: Upload) => uploadsProvider.setState({ [id]: state })
  update({ state: 'running', sent: 0 })
  try {
    const onProgress = (sent: number) => update({ state: 'running', sent })
    update({ state: 'done', key: await uploadFile('post/image', await stripMetadata(file), { signal, onProgress }) })
    files.delete(id)
  } catch (error) {
    logger.error('Uploading an image failed', error)
    update({ state: 'failed', reason: errorMessageOf(error as Error) })
  }
}

/** Does nothing if the upload is running or done. Retries one that has failed. */
export function startUpload(id: string): void {
  const file = files.get(id)
  if (!file || running.has(id)) return
  const controller = new AbortController()
  const work = upload(id, file, controller.signal).finally(() => running.delete(id))
  running.set(id, { work, stop: () => controller.abort() })
}

/** Starts the upload and returns its id, which is the data of the `local-image` embed. */
export function addPicture(file: File): string {
  const id = crypto.randomUUID()
  files.set(id, file)
  startUpload(id)
  return id
}

export const cancelUpload = (id: string): void => running.get(id)?.stop()

/** Resolves when all of these uploads are done or have failed. */
export async function uploadsSettled(ids: readonly string[]): Promise<void> {
  await Promise.all(ids.map(async (id) => running.get(id)?.work))
}
