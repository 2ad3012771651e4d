import { afterEach, expect, test, vi } from 'vitest'

import { prefetchChunks } from './prefetch-chunks'

afterEach(() => vi.unstubAllGlobals())

test('only what could not be fetched is asked for again', async () => {
  const answers = [new Response(''), new TypeError('no network'), new Response('')]
  const asked: string[] = []
  vi.stubGlobal('fetch', async (address: string) => {
    asked.push(address.split('/').at(-1)!)
    const answer = answers.shift()!
    if (answer instanceof Error) throw answer
    return answer
  })
  const open = () => prefetchChunks(['./page.js', './dialog.js'], 'https://quorvi.test/assets/index.js')
  await expect(open()).rejects.toThrow('no network')
  await open()
  expect(asked).toEqual(['page.js', 'dialog.js', 'dialog.js'])
})
