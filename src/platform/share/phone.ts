import { Directory, Filesystem } from '@capacitor/filesystem'
import { Share } from '@capacitor/share'

import { platform } from '#/platform/runtime'

import type { ShareService } from './share-service'

const base64 = (file: Blob): Promise<string> =>
  new Promise((resolve, reject) => {
    const reader = new FileReader()
    reader.addEventListener('load', () => resolve((reader.result as string).replace(/^.*,/, '')))
    reader.addEventListener('error', () => reject(reader.error ?? new Error('The picture could not be read')))
    reader.readAsDataURL(file)
  })

const write = async (file: Blob, path: string, directory: Directory) =>
  (await Filesystem.writeFile({ path, directory, data: await base64(file), recursive: true })).uri

export const service: ShareService = {
  async share({ file, subject, text }) {
    // Whoever receives the file may still be reading when the sheet has closed: the next picture takes its place.
    const uri = await write(file, 'quorvi.png', Directory.Cache)
    try {
      await Share.share({ title: subject, text, files: [uri] })
      return true
    } catch (error) {
      if (error instanceof Error && /cancel/i.test(error.message)) return false
      throw error
    }
  },
  async save(file, name) {
    // Android's gallery finds what lies in this folder by itself.
    if (platform() === 'android') await write(file, `Pictures/Quorvi/${name}`, Directory.ExternalStorage)
    else await write(file, name, Directory.Documents)
  },
}
