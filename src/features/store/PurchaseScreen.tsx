/*
 * Puts a back button that closes the overlay above the store, which takes the remaining height and
 * may shrink to it instead of growing past the screen.
 */
import { useOverlay } from '#/navigation'
import { RoundBackButton } from '#/ui/controls/RoundBackButton'

import { PurchaseStarCandy } from './PurchaseStarCandy'

/** The store as a full-screen overlay, for deep links. */
export function PurchaseScreen() {
  const { close } = useOverlay()
  return (
    <div className="flex h-full flex-col pt-safe-8">
      <div className="px-16">
        <RoundBackButton onClick={() => close()} />
      </div>
      <div className="min-h-0 grow">
        <PurchaseStarCandy />
      </div>
    </div>
  )
}
