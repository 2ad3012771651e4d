/*
 * Checks that a Tapjoy call for one user must finish before a call for another may start. The fake
 * keeps each setUserId call open until the test runs its entry in respond, so the test can switch
 * the user at an exact moment.
 */
import { expect, test, vi } from 'vitest'

import { showTapjoyMissions } from './show-missions'

/** The signed-in user, and a fake Tapjoy: the user ids that it received, how to respond, and how often it was shown. */
const world = vi.hoisted(() => ({ userId: 'first', received: [] as string[], respond: [] as (() => void)[], shown: 0 }))
vi.mock('#/backend/session', () => ({
  currentUserId: () => world.userId,
  onUserChange: () => {},
  onSessionChange: () => {},
}))
vi.mock('#/platform/adverts', async (original) => ({
  ...(await original<object>()),
  adverts: async () => ({
    tapjoy: {
      setUserId(userId: string) {
        world.received.push(userId)
        return new Promise<void>((resolve) => world.respond.push(resolve))
      },
      showPlacement: async () => {
        world.shown++
      },
    },
  }),
}))

test('setUserId never runs for two users at once, and the offerwall opens only for the user that was set', async () => {
  vi.useFakeTimers()
  const open = () => showTapjoyMissions(new AbortController().signal)
  // The expectation is attached before the clock moves, so the rejection is handled when it comes.
  const timedOut = expect(open()).rejects.toThrow('10s')
  await vi.advanceTimersByTimeAsync(10_000)
  await timedOut

  world.userId = 'second'
  await expect(open()).rejects.toThrow('다른 계정')
  // The late response clears pendingCall, so the second user can now be set.
  world.respond[0]!()
  await vi.advanceTimersByTimeAsync(0)
  const late = expect(open()).rejects.toThrow('Another user')
  await vi.advanceTimersByTimeAsync(0)
  world.userId = 'third'
  world.respond[1]!()
  await late
  // The refused attempt never reached setUserId, so there are two ids and not three.
  expect(world).toMatchObject({ received: ['first', 'second'], shown: 0 })
  vi.useRealTimers()
})
