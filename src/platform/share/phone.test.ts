/*
 * Tests the phone's share service against fake native plug-ins whose state lives in this file. The
 * tests change `shareError` and `sdkInt` between calls to choose the branch of the service.
 * `gallery` collects what both saving plug-ins receive, in order.
 */
import { expect, test, vi } from 'vitest'

import { fakePhone } from '../testing'

/** Node.js has no `FileReader`, and the content of the image does not matter here. */
vi.stubGlobal(
  'FileReader',
  class extends EventTarget {
    result = 'data:image/png;base64,AAAA'
    /**
     * The event fires during the call, so a listener added afterwards would miss it.
     */
    readAsDataURL = () => void this.dispatchEvent(new Event('load'))
  },
)

let shareError = 'Share canceled'
const albums = new Set<string>()
const gallery: string[] = []
/**
 * The highest version that still saves to an album: the service switches at 29.
 */
let sdkInt = 28

fakePhone('android', {
  Filesystem: { writeFile: ({ path }: { path: string }) => ({ uri: `file:///cache/${path}` }) },
  Share: { share: () => Promise.reject(new Error(shareError)) },
  AndroidDevice: { build: () => ({ version: { sdkInt } }) },
  Gallery: { save: ({ name, data }: { name: string; data: string }) => void gallery.push(`${name}: ${data}`) },
  Media: {
    getAlbumsPath: () => ({ path: '/media' }),
    createAlbum({ name }: { name: string }) {
      // The second save runs into this error, which the service must ignore.
      if (albums.has(name)) throw new Error('Album already exists')
      albums.add(name)
    },
    savePhoto({ albumIdentifier, fileName }: { albumIdentifier: string; fileName: string }) {
      // Makes a save fail if its album was not created before.
      if (!albums.has(albumIdentifier.replace('/media/', ''))) throw new Error('Album identifier does not exist')
      gallery.push(fileName)
    },
  },
})
const { service } = await import('./phone')
const file = new Blob([])

test('closing the share sheet resolves to false, any other error rejects', async () => {
  const picture = { file, subject: 'A vote', text: 'Vote!' }
  expect(await service.share(picture)).toBe(false)
  shareError = 'only file urls are supported'
  await expect(service.share(picture)).rejects.toThrow('only file urls')
})

test('images are saved to an album, which is created first, and since Android 10 by our own plug-in', async () => {
  await service.save(file, 'first')
  await service.save(file, 'second')
  sdkInt = 29
  await service.save(file, 'third')
  // The third entry includes the image data because only the fake `Gallery` records it.
  expect(gallery).toEqual(['first', 'second', 'third: AAAA'])
})
