import { Media } from '@capacitor-community/media'
import { registerPlugin } from '@capacitor/core'
import { Directory, Filesystem } from '@capacitor/filesystem'
import { Share } from '@capacitor/share'

import { toBase64, toDataUrl } from '#/core/data-url'
import { device } from '#/platform/device'
import { platform } from '#/platform/runtime'

import type { ShareService } from './share-service'

const isAndroid10 = async () => (await (await device()).androidBuild()).version.sdkInt >= 29

/** Our own plug-in, for Android 10 and later: images saved by the published one (`Media`) are deleted with the app. */
const gallery = registerPlugin<{ save(picture: { data: string; name: string }): Promise<void> }>('Gallery')

/** Before Android 10 images are saved to an album, which is created if it does not exist. */
async function ownAlbum(): Promise<string> {
  const { path } = await Media.getAlbumsPath()
  // Rejects if the album exists. After any other error saving the image fails too.
  await Media.createAlbum({ name: 'Quorvi' }).catch(() => undefined)
  return `${path}/Quorvi`
}

export const service: ShareService = {
  async share({ file, subject, text }) {
    // Not deleted afterwards, because the other app may still be reading it. The next image overwrites the file.
    const data = await toBase64(file)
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
    if (platform() !== 'android') await Media.savePhoto({ path: await toDataUrl(file) })
    else if (await isAndroid10()) await gallery.save({ data: await toBase64(file), name })
    else await Media.savePhoto({ path: await toDataUrl(file), albumIdentifier: await ownAlbum(), fileName: name })
  },
}
