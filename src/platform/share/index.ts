import { isNative } from '#/platform/runtime'

import type { Picture, ShareService } from './share-service'

const service = async (): Promise<ShareService> =>
  (isNative() ? await import('./phone') : await import('./browser')).service

/** Hands a picture with a text to whatever the person chooses. Answers whether it went out. */
export const share = async (picture: Picture): Promise<boolean> => (await service()).share(picture)

/** Puts a picture where the person finds their photographs; `name` comes without an ending. */
export const saveToGallery = async (file: Blob, name: string): Promise<void> => (await service()).save(file, name)
