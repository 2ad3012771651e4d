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

const timeLimit = 10_000

/**
 * Whether the phone is online, and if so whether this version and this device may go on. Whoever asks while the checks
 * run joins them; after a time-out the next call starts anew, and what the late one finds is dropped.
 */
export function connectionChecks(
  { checkOnline, checkUpdate, checkBan }: ConnectionCheckOperations,
  publish: (result: ConnectionResult) => void,
): () => Promise<void> {
  let running: Promise<void> | undefined

  async function check(): Promise<ConnectionResult> {
    // Asked at once, so that a phone with a network waits once; without one the answers do not count.
    const answers = Promise.all([checkUpdate(), checkBan()])
    answers.catch(() => undefined)
    if (!(await checkOnline())) return { hasNetwork: false, updateInfo: null, isBanned: false }
    const [updateInfo, isBanned] = await answers
    return { hasNetwork: true, updateInfo, isBanned }
  }

  async function observe(): Promise<void> {
    try {
      publish(await withTimeout(timeLimit, check(), 'Startup connection checks timed out'))
    } finally {
      running = undefined
    }
  }

  return () => (running ??= observe())
}
