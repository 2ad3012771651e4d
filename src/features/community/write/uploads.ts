import { create } from 'zustand'

import { uploadFile } from '#/backend/object-store'
import { logger } from '#/core/logger'
import { stripMetadata } from '#/platform/files/strip-metadata'
import { errorMessageOf } from '#/ui/feedback/error-message'

type Upload =
  | { readonly state: 'running'; readonly sent: number }
  | { readonly state: 'done'; readonly key: string }
  | { readonly state: 'failed'; readonly reason: string }

/** Pictures on their way up, each once, however often it is drawn, taken out or brought back; also when the editor is left. */
export const uploadsProvider = create<Readonly<Record<string, Upload>>>(() => ({}))

const files = new Map<string, File>()
const running = new Map<string, { readonly work: Promise<void>; readonly stop: () => void }>()

async function upload(id: string, file: File, signal: AbortSignal): Promise<void> {
  const tell = (state: Upload) => uploadsProvider.setState({ [id]: state })
  tell({ state: 'running', sent: 0 })
  try {
    const onProgress = (sent: number) => tell({ state: 'running', sent })
    tell({ state: 'done', key: await uploadFile('post/image', await stripMetadata(file), { signal, onProgress }) })
    files.delete(id)
  } catch (error) {
    logger.error('A picture was not uploaded', error)
    tell({ state: 'failed', reason: errorMessageOf(error as Error) })
  }
}

/** Begins, unless it is under way or done; what has failed is tried again. */
export function startUpload(id: string): void {
  const file = files.get(id)
  if (!file || running.has(id)) return
  const controller = new AbortController()
  const work = upload(id, file, controller.signal).finally(() => running.delete(id))
  running.set(id, { work, stop: () => controller.abort() })
}

/** Answers the name under which the picture is known until it is up. */
export function addPicture(file: File): string {
  const id = crypto.randomUUID()
  files.set(id, file)
  startUpload(id)
  return id
}

export const cancelUpload = (id: string): void => running.get(id)?.stop()

/** Resolves when none of them is on its way any more. */
export async function uploadsSettled(ids: readonly string[]): Promise<void> {
  await Promise.all(ids.map(async (id) => running.get(id)?.work))
}
