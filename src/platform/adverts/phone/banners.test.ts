/*
 * Tests banner placement without a DOM: a fake plug-in records each banner's last position in a
 * map, and small stubs replace the document and the container. Moving the stubs and then polling
 * the map shows what the adapter told the plug-in.
 */
import { expect, test, vi } from 'vitest'

import { fakePhone } from '../../testing'

interface Position {
  readonly x: number
  readonly y: number
  readonly isVisible: boolean
}

/**
 * By banner id. Null means loaded but not placed yet.
 */
const banners = new Map<number, Position | null>()

fakePhone('android', {
  Adverts: {
    loadBanner({ id, unitId }: { id: number; unitId: string }) {
      // Recorded even when the load then fails, so an empty map at the end proves that
      // `removeBanner` was called.
      banners.set(id, null)
      if (unitId === 'empty') throw new Error('No fill.')
    },
    placeBanner: ({ id, ...position }: Position & { id: number }) => void banners.set(id, position),
    removeBanner: ({ id }: { id: number }) => void banners.delete(id),
  },
})
const { showBanner } = await import('./banners')

test('a banner follows its container, is hidden while something covers it, and can be removed', async () => {
  // Only the interval is faked, so the test can trigger the regular position check itself while
  // other timers keep running.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  const page = Object.assign(new EventTarget(), { elementFromPoint: (): unknown => container })
  vi.stubGlobal('document', page)
  let top = 100
  const container = {
    getBoundingClientRect: () => ({ left: 16, right: 336, top, bottom: top + 50 }),
    contains: (element: unknown) => element === container,
  }
  const remove = await showBanner('unit', { width: 320, height: 50 }, container as unknown as HTMLElement)
  const [id] = banners.keys()
  await expect.poll(() => banners.get(id!)).toEqual({ x: 16, y: 100, isVisible: true })
  top = 40
  page.dispatchEvent(new Event('scroll'))
  await expect.poll(() => banners.get(id!)).toMatchObject({ y: 40 })
  // Some other element now lies at both corners. No scroll event follows, so only the 250 ms timer
  // can notice it.
  page.elementFromPoint = () => ({})
  vi.advanceTimersByTime(250)
  await expect.poll(() => banners.get(id!)).toMatchObject({ isVisible: false })
  remove()
  await expect.poll(() => banners.size).toBe(0)
})

test('a banner that fails to load is removed', async () => {
  // An empty object is enough as container, because the load fails before the container is
  // measured.
  await expect(showBanner('empty', { width: 320, height: 50 }, {} as HTMLElement)).rejects.toThrow('No fill.')
  await expect.poll(() => banners.size).toBe(0)
})
