import { useOverlay } from '#/navigation'
import { QuorviActionButton } from '#/ui/controls/ActionButton'
import { BottomSheet } from '#/ui/dialogs/BottomSheet'

import type { AdvertPanelProps } from '.'

/** Stands for an advert or a wall of missions: do what it asks for, or choose how it goes otherwise. */
export function AdvertPanel({ network, choices }: AdvertPanelProps) {
  const { close } = useOverlay<string>()
  return (
    <BottomSheet title={`A stand-in for ${network}`}>
      <div className="grid grid-cols-2 gap-8 pb-8">
        {Object.entries(choices).map(([answer, label], index) => (
          <QuorviActionButton
            key={answer}
            variant={index === 0 ? 'primary' : 'secondary'}
            label={label}
            onPressed={() => close(answer)}
          />
        ))}
      </div>
    </BottomSheet>
  )
}
