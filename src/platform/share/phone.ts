import { Media } from '@capacitor-community/media'
import { registerPlugin } from '@capacitor/core'
import { Directory, Filesystem } from '@capacitor/filesystem'
import { Share } from '@capacitor/share'

import { toBase64, toDataUrl } from '#/core/data-url'
import { device } from '#/platform/device'
import { platform } from '#/platform/runtime'

import type { ShareService } from './share-service'

const isAndroid10 = async () => (await (await device()).androidBuild()).version.sdkInt >= 29

/** The phone project's own plug-in, since Android 10: what the published one saves goes with the application. */
const gallery = registerPlugin<{ save(picture: { data: string; name: string }): Promise<void> }>('Gallery')

/** An older Android keeps pictures in albums; ours is there from the first one on. */
async function ownAlbum(): Promise<string> {
  const { path } = await Media.getAlbumsPath()
  // Fails when the album is there already; a real obstacle stops the picture too.
  await Media.createAlbum({ name: 'Quorvi' }).catch(() => undefined)
  return `${path}/Quorvi`
}

export const service: ShareService = {
  async share({ file, subject, text }) {
    // Whoever receives the file may still be reading when the sheet has closed: the next picture takes its place.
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
