import { expect, test, vi } from 'vitest'

import { fakePhone } from '../../testing'

interface Place {
  readonly x: number
  readonly y: number
  readonly isVisible: boolean
}

const banners = new Map<number, Place | null>()

fakePhone('android', {
  Adverts: {
    loadBanner({ id, unitId }: { id: number; unitId: string }) {
      banners.set(id, null)
      if (unitId === 'empty') throw new Error('No fill.')
    },
    placeBanner: ({ id, ...place }: Place & { id: number }) => void banners.set(id, place),
    removeBanner: ({ id }: { id: number }) => void banners.delete(id),
  },
})
const { showBanner } = await import('./banners')

test('a banner follows its place in the page, hides while something lies over that, and goes with it', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  const page = Object.assign(new EventTarget(), { elementFromPoint: (): unknown => place })
  vi.stubGlobal('document', page)
  let top = 100
  const place = {
    getBoundingClientRect: () => ({ left: 16, right: 336, top, bottom: top + 50 }),
    contains: (element: unknown) => element === place,
  }
  const remove = await showBanner('unit', { width: 320, height: 50 }, place as unknown as HTMLElement)
  const [id] = banners.keys()
  await expect.poll(() => banners.get(id!)).toEqual({ x: 16, y: 100, isVisible: true })
  top = 40
  page.dispatchEvent(new Event('scroll'))
  await expect.poll(() => banners.get(id!)).toMatchObject({ y: 40 })
  page.elementFromPoint = () => ({})
  vi.advanceTimersByTime(250)
  await expect.poll(() => banners.get(id!)).toMatchObject({ isVisible: false })
  remove()
  await expect.poll(() => banners.size).toBe(0)
})

test('a banner that gets no advert does not stay behind', async () => {
  await expect(showBanner('empty', { width: 320, height: 50 }, {} as HTMLElement)).rejects.toThrow('No fill.')
  await expect.poll(() => banners.size).toBe(0)
})
