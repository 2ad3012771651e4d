/*
 * Runs the same prefetch twice against a stubbed `fetch` whose second answer fails, and compares
 * the names of the requested files.
 */
import { afterEach, expect, test, vi } from 'vitest'

import { prefetchChunks } from './prefetch-chunks'

afterEach(() => vi.unstubAllGlobals())

test('only files that failed to load are fetched again', async () => {
  // The third answer is for the retry of dialog.js; a second request for page.js would use it up.
  const responses = [new Response(''), new TypeError('no network'), new Response('')]
  const requests: string[] = []
  vi.stubGlobal('fetch', async (url: string) => {
    requests.push(url.split('/').at(-1)!)
    const response = responses.shift()!
    if (response instanceof Error) throw response
    return response
  })
  const prefetch = () => prefetchChunks(['./page.js', './dialog.js'], 'https://quorvi.test/assets/index.js')
  await expect(prefetch()).rejects.toThrow('no network')
  await prefetch()
  expect(requests).toEqual(['page.js', 'dialog.js', 'dialog.js'])
})
