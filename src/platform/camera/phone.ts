/*
 * Requests a single photo as a small JPEG data URL; an empty result gives null.
 */
import { Media } from '@capacitor-community/media'

export async function latestPhoto(): Promise<string | null> {
  const { medias } = await Media.getMedias({ quantity: 1, types: 'photos', thumbnailWidth: 160, thumbnailHeight: 160 })
  return medias[0] ? `data:image/jpeg;base64,${medias[0].data}` : null
}
