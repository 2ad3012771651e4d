import { withTimeout } from '#/core/timeout'
import { Environment } from '#/platform/environment'
import { isNative, devOption } from '#/platform/runtime'

const timeLimit = 5_000

/** Whether the device has any connection, wherever that leads. */
export const hasConnection = async (): Promise<boolean> =>
  isNative() ? (await import('./phone')).hasConnection() : navigator.onLine

async function reachesBackend(signal: AbortSignal): Promise<boolean> {
  if (devOption('offline') || !(await hasConnection())) return false
  // Any answer will do, so it need not be one that a page may read.
  await fetch(`${Environment.supabaseUrl}/health`, { mode: 'no-cors', cache: 'no-store', signal })
  return true
}

/** Whether the device is online at this moment; it takes five seconds at most and never fails. */
export async function checkOnlineStatus(): Promise<boolean> {
  try {
    return await withTimeout(timeLimit, reachesBackend, 'The network did not answer')
  } catch {
    return false
  }
}
