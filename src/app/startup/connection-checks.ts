import { withTimeout } from '#/core/timeout'
import type { UpdateInfo } from '#/settings'

export interface ConnectionResult {
  readonly hasNetwork: boolean
  readonly updateInfo: UpdateInfo | null
  readonly isBanned: boolean
}

export interface ConnectionCheckOperations {
  readonly checkOnline: () => Promise<boolean>
  readonly checkUpdate: () => Promise<UpdateInfo>
  readonly checkBan: () => Promise<boolean>
}

/** In milliseconds. */
const TIMEOUT = 10_000

/**
 * Checks whether the phone is online, and if so whether the app's version and the device are allowed. Concurrent calls
 * share one run. After a timeout the next call starts a new run, and a late result is dropped.
 */
export function connectionChecks(
  { checkOnline, checkUpdate, checkBan }: ConnectionCheckOperations,
  publish: (result: ConnectionResult) => void,
): () => Promise<void> {
  let running: Promise<void> | undefined

  async function check(): Promise<ConnectionResult> {
    // Runs in parallel with the online check to save time. Offline the results are ignored.
    const results = Promise.all([checkUpdate(), checkBan()])
    results.catch(() => undefined)
    if (!(await checkOnline())) return { hasNetwork: false, updateInfo: null, isBanned: false }
    const [updateInfo, isBanned] = await results
    return { hasNetwork: true, updateInfo, isBanned }
  }

  async function observe(): Promise<void> {
    try {
      publish(await withTimeout(TIMEOUT, check(), 'Startup connection checks timed out'))
    } finally {
      running = undefined
    }
  }

  return () => (running ??= observe())
}
