/*
 * Offers one button for each outcome in a bottom sheet and closes the overlay with the one that
 * was tapped. The same panel serves ads and offerwalls, which differ only in the network name and
 * the choices passed in.
 */
import { useOverlay } from '#/navigation'
import { QuorviActionButton } from '#/ui/controls/ActionButton'
import { BottomSheet } from '#/ui/dialogs/BottomSheet'

import type { AdvertPanelProps } from '.'

/** Simulates an ad or an offerwall. The developer chooses the outcome. */
export function AdvertPanel({ network, choices }: AdvertPanelProps) {
  // The result is the key of the choice and not its label: a tap on "No fill" closes with noFill.
  const { close } = useOverlay<string>()
  return (
    <BottomSheet title={`A stand-in for ${network}`}>
      <div className="grid grid-cols-2 gap-8 pb-8">
        {Object.entries(choices).map(([outcome, label], index) => (
          <QuorviActionButton
            key={outcome}
            variant={index === 0 ? 'primary' : 'secondary'}
            label={label}
            onPressed={() => close(outcome)}
          />
        ))}
      </div>
    </BottomSheet>
  )
}
