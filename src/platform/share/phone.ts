import { Media } from '@capacitor-community/media'
import { Directory, Filesystem } from '@capacitor/filesystem'
import { Share } from '@capacitor/share'

import { platform } from '#/platform/runtime'

import type { ShareService } from './share-service'

const dataUrl = (file: Blob): Promise<string> =>
  new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.addEventListener('load', () => resolve(reader.result as string))
    reader.addEventListener('error', () => reject(reader.error ?? new Error('The picture could not be read')))
    reader.readAsDataURL(file)
  })

/** Android keeps pictures in albums; ours is there from the first one on. */
async function ownAlbum(): Promise<string> {
  const { path } = await Media.getAlbumsPath()
  // Fails when the album is there already; a real obstacle stops the picture too.
  await Media.createAlbum({ name: 'Quorvi' }).catch(() => undefined)
  return `${path}/Quorvi`
}

export const service: ShareService = {
  async share({ file, subject, text }) {
    // Whoever receives the file may still be reading when the sheet has closed: the next picture takes its place.
    const data = (await dataUrl(file)).replace(/^.*,/, '')
    const { uri } = await Filesystem.writeFile({ path: 'quorvi.png', directory: Directory.Cache, data })
    try {
      await Share.share({ title: subject, text, files: [uri] })
      return true
    } catch (error) {
      if (error instanceof Error && /cancel/i.test(error.message)) return false
      throw error
    }
  },
  async save(file, name) {
    const album = platform() === 'android' ? { albumIdentifier: await ownAlbum(), fileName: name } : {}
    await Media.savePhoto({ path: await dataUrl(file), ...album })
  },
}
