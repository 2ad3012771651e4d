import { create } from 'zustand'

import { uploadFile } from '#/backend/object-store'
import { logger } from '#/core/logger'
import { withoutPlace } from '#/platform/files/without-place'
import { reasonOf } from '#/ui/notices/reason-of'

type Upload =
  | { readonly state: 'running'; readonly sent: number }
  | { readonly state: 'done'; readonly key: string }
  | { readonly state: 'failed'; readonly reason: string }

/** The pictures of one post on their way up: each once, however often it is drawn, taken out or brought back. */
export class PictureUploads {
  readonly provider = create<Readonly<Record<string, Upload>>>(() => ({}))
  private readonly files = new Map<string, File>()
  private readonly running = new Map<string, { readonly work: Promise<void>; readonly stop: () => void }>()

  /** Answers the name under which the picture is known until it is up. */
  add(file: File): string {
    const id = crypto.randomUUID()
    this.files.set(id, file)
    this.start(id)
    return id
  }

  /** Begins, unless it is under way or done; what has failed is tried again. */
  start(id: string): void {
    const file = this.files.get(id)
    if (!file || this.running.has(id) || this.provider.getState()[id]?.state === 'done') return
    const controller = new AbortController()
    const work = this.upload(id, file, controller.signal).finally(() => this.running.delete(id))
    this.running.set(id, { work, stop: () => controller.abort() })
  }

  giveUp(id: string): void {
    this.running.get(id)?.stop()
  }

  giveUpAll(): void {
    for (const { stop } of this.running.values()) stop()
  }

  /** Resolves when nothing is on its way any more. */
  async settled(): Promise<void> {
    await Promise.all([...this.running.values()].map(({ work }) => work))
  }

  /** Under which key a picture lies in the store, if it is there. */
  keyOf(id: string): string | undefined {
    const upload = this.provider.getState()[id]
    return upload?.state === 'done' ? upload.key : undefined
  }

  private async upload(id: string, file: File, signal: AbortSignal): Promise<void> {
    const tell = (upload: Upload) => this.provider.setState({ [id]: upload })
    tell({ state: 'running', sent: 0 })
    try {
      const onProgress = (sent: number) => tell({ state: 'running', sent })
      tell({ state: 'done', key: await uploadFile('post/image', await withoutPlace(file), { signal, onProgress }) })
    } catch (error) {
      logger.error('A picture was not uploaded', error)
      tell({ state: 'failed', reason: reasonOf(error as Error) })
    }
  }
}
