/*
 * Uploads through stubs of the browser's and the phone's interfaces into the test backend's store.
 * The fake `XMLHttpRequest` fails every time, and `sent` decides whether it reports progress
 * first, which is what allows or forbids the native request. The fake phone passes that request on
 * to `world`, where the file can be read back.
 */
import { expect, test, vi } from 'vitest'

import { fakePhone } from '#/platform/testing'

import { uploadFile } from '.'
import { openTestBackend } from '../testing'

const { world } = await openTestBackend()

/** The share of the file that is sent before the connection or the bucket ends the upload. */
let sent = 0

vi.stubGlobal(
  'XMLHttpRequest',
  class extends EventTarget {
    upload = new EventTarget()
    open() {}
    setRequestHeader() {}
    send() {
      const progress = Object.assign(new Event('progress'), { loaded: sent, total: 10 })
      // With 0 the upload fails as if it had been blocked before the first byte.
      if (sent > 0) this.upload.dispatchEvent(progress)
      this.dispatchEvent(new Event('error'))
    }
  },
)
// Supplies the Base64 text in which the file reaches the native request.
vi.stubGlobal(
  'FileReader',
  class extends EventTarget {
    result = ''
    async readAsDataURL(file: Blob) {
      this.result = `data:;base64,${Buffer.from(await file.arrayBuffer()).toString('base64')}`
      this.dispatchEvent(new Event('load'))
    }
  },
)

interface NativeRequest {
  readonly url: string
  readonly method: string
  readonly headers: Record<string, string>
  readonly data: string
}

fakePhone('android', {
  CapacitorHttp: {
    async request({ url, method, headers, data }: NativeRequest) {
      const body = Buffer.from(data, 'base64')
      // Both headers are signed but not among those the app sets, so the fake phone adds them as a
      // real client would. The text below has 9 characters but 23 bytes in UTF-8, and the bytes
      // count.
      const own = { host: new URL(url).host, 'content-length': String(body.length) }
      const response = await world.fetch(new Request(url, { method, headers: { ...headers, ...own }, body }))
      return { status: response.status, headers: {}, data: await response.text() }
    },
  },
})

test('an upload without CORS headers falls back to a native request, an interrupted one does not', async () => {
  const file = new File(['첫눈 같은 목소리'], 'song.txt', { type: 'text/plain' })
  const key = await uploadFile('post/attachments', file)
  const stored = await world.fetch(new Request(`http://local/cdn/${key}`))
  expect(await stored.text()).toBe('첫눈 같은 목소리')

  // Now 5 of 10 bytes get out before the error, so the upload counts as begun and no native
  // request follows.
  sent = 5
  await expect(uploadFile('post/attachments', file)).rejects.toMatchObject({ kind: 'NetworkError' })
})
