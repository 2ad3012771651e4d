import { withTimeout } from '#/core/timeout'
import { Environment } from '#/platform/environment'
import { isNative, devOption } from '#/platform/runtime'

/** In milliseconds. */
const TIMEOUT = 5_000

/** Whether the device has any network connection, even one without internet access. */
export const hasConnection = async (): Promise<boolean> =>
  isNative() ? (await import('./phone')).hasConnection() : navigator.onLine

async function reachesBackend(signal: AbortSignal): Promise<boolean> {
  if (devOption('offline') || !(await hasConnection())) return false
  // Any response will do, so it needs no CORS headers.
  await fetch(`${Environment.supabaseUrl}/health`, { mode: 'no-cors', cache: 'no-store', signal })
  return true
}

/** Resolves to true if the backend responds within 5 s. Never rejects. */
export async function checkOnlineStatus(): Promise<boolean> {
  try {
    return await withTimeout(TIMEOUT, reachesBackend, 'The backend did not respond')
  } catch {
    return false
  }
}
