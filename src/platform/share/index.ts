import { isNative } from '#/platform/runtime'

import type { Picture, ShareService } from './share-service'

const service = async (): Promise<ShareService> =>
  (isNative() ? await import('./phone') : await import('./browser')).service

/** Opens the share sheet with an image and a text. Resolves to false if the user closes it. */
export const share = async (picture: Picture): Promise<boolean> => (await service()).share(picture)

/** Saves an image to the phone's gallery. `name` has no file extension. */
export const saveToGallery = async (file: Blob, name: string): Promise<void> => (await service()).save(file, name)
