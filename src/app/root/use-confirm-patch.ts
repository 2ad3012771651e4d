import { useEffect } from 'react'

import { isNative } from '#/platform/runtime'

import type { StartupPhase } from './root-startup'

/** In milliseconds. The phone gives a new patch ten seconds from its start. */
const TIMEOUT = 4_000

async function confirmStart(): Promise<void> {
  const { updater } = await import('#/platform/updates')
  await (await updater()).confirmStart()
}

/**
 * A patch that shows a screen, or is still waiting for the network, has started. The phone drops any other one for good,
 * also one that ends at an error of its own.
 */
export function useConfirmPatch({ isReady, failed, isBroken }: StartupPhase): void {
  const hasScreen = isReady || failed !== undefined
  useEffect(() => {
    if (!isNative() || isBroken) return
    const timer = setTimeout(() => void confirmStart(), hasScreen ? 0 : TIMEOUT)
    return () => clearTimeout(timer)
  }, [hasScreen, isBroken])
}
