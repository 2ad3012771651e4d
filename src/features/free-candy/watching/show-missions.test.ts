import { expect, test, vi } from 'vitest'

import { showTapjoyMissions } from './show-missions'

/** Who is here, what the wall has heard and shown, and how to let it answer. */
const world = vi.hoisted(() => ({ person: 'first', told: [] as string[], answers: [] as (() => void)[], shown: 0 }))
vi.mock('#/backend/session', () => ({
  currentUserId: () => world.person,
  onUserChange: () => {},
  onSessionChange: () => {},
}))
vi.mock('#/platform/adverts', async (original) => ({
  ...(await original<object>()),
  adverts: async () => ({
    tapjoy: {
      setUserId(userId: string) {
        world.told.push(userId)
        return new Promise<void>((resolve) => world.answers.push(resolve))
      },
      showPlacement: async () => {
        world.shown++
      },
    },
  }),
}))

test('the wall never hears of two people at once, and opens only for the one whom it knows', async () => {
  vi.useFakeTimers()
  const open = () => showTapjoyMissions(new AbortController().signal)
  const silent = expect(open()).rejects.toThrow('10s')
  await vi.advanceTimersByTimeAsync(10_000)
  await silent

  world.person = 'second'
  await expect(open()).rejects.toThrow('다른 계정')
  world.answers[0]!()
  await vi.advanceTimersByTimeAsync(0)
  const late = expect(open()).rejects.toThrow('Somebody else')
  await vi.advanceTimersByTimeAsync(0)
  world.person = 'third'
  world.answers[1]!()
  await late
  expect(world).toMatchObject({ told: ['first', 'second'], shown: 0 })
  vi.useRealTimers()
})
