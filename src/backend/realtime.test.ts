/*
 * Checks that `subscribeToRows` reports a change made right after the channel is confirmed. A stub
 * WebSocket carries messages between the realtime client and the test world.
 */
import { expect, test, vi } from 'vitest'

import { subscribeToRows } from './realtime'
import { openTestBackend, signInAs } from './testing'

const { world } = await openTestBackend()

test('a change between the confirmed subscription and the delivery of changes is not missed', async () => {
  const userId = await signInAs('longtime@fans.test')
  const received: string[] = []
  vi.stubGlobal(
    'WebSocket',
    class {
      readyState = 1
      onopen?: () => void
      onmessage?: (event: { data: string }) => void
      private readonly connection = world.connect('public-key', (data) => {
        this.onmessage?.({ data })
        received.push(data)
      })
      constructor() {
        // Deferred, because the client can set `onopen` only after the constructor returns.
        setTimeout(() => this.onopen?.())
      }
      send(text: string) {
        void this.connection.receive(text)
      }
      close() {
        this.connection.close()
      }
    },
  )
  const onChange = vi.fn()
  const unsubscribe = subscribeToRows('threads', { table: 'qna_threads', filter: `user_id=eq.${userId}` }, onChange)
  await expect.poll(() => received).toContainEqual(expect.stringContaining('phx_reply'))
  // Forgets earlier calls. From here either the change itself or the later `system` message, which
  // also calls `onChange`, satisfies the poll.
  onChange.mockClear()
  await world.database.rows(`update qna_threads set status = 'RESOLVED'`)
  await expect.poll(() => onChange.mock.calls.length).toBeGreaterThan(0)
  unsubscribe()
})
