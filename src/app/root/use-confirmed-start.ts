import { useEffect } from 'react'

import { isNative } from '#/platform/runtime'

/** In milliseconds. The phone gives a new patch ten seconds from its start. */
const PATIENCE = 4_000

async function confirmStart(): Promise<void> {
  const { updater } = await import('#/platform/updates')
  await (await updater()).confirmStart()
}

/** A patch that shows a screen, or is still waiting for the network, has started; without that the phone drops it. */
export function useConfirmedStart(hasScreen: boolean): void {
  useEffect(() => {
    if (!isNative()) return
    const timer = setTimeout(() => void confirmStart(), hasScreen ? 0 : PATIENCE)
    return () => clearTimeout(timer)
  }, [hasScreen])
}
