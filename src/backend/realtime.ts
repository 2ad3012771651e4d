import type { RealtimeSystemPayload } from '@supabase/realtime-js'

import { logger } from '#/core/logger'
import { Environment } from '#/platform/environment'

import { validSession } from './session'

interface RowFilter {
  readonly table: string
  /** Such as "id=eq.5". */
  readonly filter: string
}

async function connect(channel: string, rows: RowFilter, onChange: () => void) {
  const { RealtimeClient } = await import('@supabase/realtime-js')
  const client = new RealtimeClient(`${Environment.supabaseUrl.replace(/^http/, 'ws')}/realtime/v1`, {
    params: { apikey: Environment.supabaseAnonKey },
    accessToken: async () => (await validSession())?.access_token ?? null,
  })
  // Without this the channel joins anonymously, and row level security hides all rows from it.
  await client.setAuth()
  client
    .channel(channel)
    .on('postgres_changes', { event: 'UPDATE', schema: 'public', ...rows }, () => onChange())
    // Only then does the server deliver changes, some time after it has reported SUBSCRIBED.
    .on('system', {}, ({ extension, status }: RealtimeSystemPayload) => {
      if (extension === 'postgres_changes' && status === 'ok') onChange()
    })
    .subscribe()
  return client
}

/**
 * Calls `onChange` when a row changes, and after each connect, because earlier changes are not delivered. Returns an
 * unsubscribe function.
 */
export function subscribeToRows(channel: string, rows: RowFilter, onChange: () => void): () => void {
  const connection = connect(channel, rows, onChange)
  connection.catch((error: unknown) => logger.warning(`Subscribing to ${channel} failed`, error))
  return () => void connection.then((client) => client.disconnect()).catch(() => undefined)
}
