import { logger } from '#/core/logger'
import { Environment } from '#/platform/environment'

import { validSession } from './session'

interface Rows {
  readonly table: string
  /** Such as "id=eq.5". */
  readonly filter: string
}

async function connect(channel: string, rows: Rows, onChange: () => void) {
  const { RealtimeClient } = await import('@supabase/realtime-js')
  const client = new RealtimeClient(`${Environment.supabaseUrl.replace(/^http/, 'ws')}/realtime/v1`, {
    params: { apikey: Environment.supabaseAnonKey },
    accessToken: async () => (await validSession())?.access_token ?? null,
  })
  // Otherwise it joins as nobody, and row rights hide everything from it for as long as the line stands.
  await client.setAuth()
  client
    .channel(channel)
    .on('postgres_changes', { event: 'UPDATE', schema: 'public', ...rows }, () => onChange())
    .subscribe((state) => state === 'SUBSCRIBED' && onChange())
  return client
}

/**
 * Runs `onChange` when one of the rows has changed, and each time that the connection stands again: what happened
 * without it is not told later. Answers how to stop that.
 */
export function subscribeToRows(channel: string, rows: Rows, onChange: () => void): () => void {
  const connection = connect(channel, rows, onChange)
  connection.catch((error: unknown) => logger.warning(`${channel} is not heard`, error))
  return () => void connection.then((client) => client.disconnect()).catch(() => undefined)
}
