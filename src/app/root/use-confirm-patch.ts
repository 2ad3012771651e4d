import { useEffect } from 'react'

import { isNative } from '#/platform/runtime'

import type { StartupPhase } from './root-startup'

/** In milliseconds. The phone reverts a patch that is not confirmed within ten seconds. */
const TIMEOUT = 4_000

async function confirmStart(): Promise<void> {
  const { updater } = await import('#/platform/updates')
  await (await updater()).confirmStart()
}

/**
 * Confirms that the current patch works: it shows a screen, or is still waiting for the network. A patch that fails because
 * of a bug is not confirmed, so that the phone reverts it for good.
 */
export function useConfirmPatch({ isReady, failed, isBroken }: StartupPhase): void {
  const hasScreen = isReady || failed !== undefined
  useEffect(() => {
    if (!isNative() || isBroken) return
    const timer = setTimeout(() => void confirmStart(), hasScreen ? 0 : TIMEOUT)
    return () => clearTimeout(timer)
  }, [hasScreen, isBroken])
}
