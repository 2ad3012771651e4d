/*
 * Shows a product with its price and closes with the outcome the developer taps. A plain string is
 * the outcome for this product, while an object with a receipt settles an earlier order that is
 * still pending. One tap gives one result, so paying and settling an older order take two openings
 * of the sheet.
 */
import { useOverlay } from '#/navigation'
import { QuorviActionButton } from '#/ui/controls/ActionButton'
import { BottomSheet } from '#/ui/dialogs/BottomSheet'

import type { PaymentResult, PaymentSheetProps } from '.'

/**
 * The keys are passed to close unchanged, so each must also be a member of PaymentResult. "paid"
 * is absent because it has its own full-width button.
 */
const choices = {
  pending: 'Pay later',
  cancel: 'Cancel',
  error: 'Error',
  silence: 'Close silently',
} as const

/** Simulates the payment sheet of the app store. The developer chooses the outcome. */
export function PaymentSheet({ product, waiting }: PaymentSheetProps) {
  const { close } = useOverlay<PaymentResult>()
  // The cast in the loop is needed because Object.entries types its keys as plain strings. The
  // rows for waiting orders are told apart by receipt, and with an empty list none appear.
  return (
    <BottomSheet title="A stand-in for the phone’s store">
      <p className="flex justify-between gap-16 py-12 text-16 font-bold">
        <span>{product.id}</span>
        <span className="tabular-nums">{product.price}</span>
      </p>
      <QuorviActionButton label="Pay" onPressed={() => close('paid')} className="w-full" />
      <div className="grid grid-cols-2 gap-8 py-8">
        {Object.entries(choices).map(([outcome, label]) => (
          <QuorviActionButton
            key={outcome}
            variant="secondary"
            label={label}
            onPressed={() => close(outcome as keyof typeof choices)}
          />
        ))}
      </div>
      {waiting.map(({ receipt, orderId, productId }) => (
        <p key={receipt} className="flex items-center gap-8 border-t border-grey-200 py-8 text-12">
          <span className="min-w-0 grow">
            {productId} waits for its money ({orderId})
          </span>
          <QuorviActionButton label="Paid now" onPressed={() => close({ receipt, state: 'paid' })} />
          <QuorviActionButton
            variant="secondary"
            label="Call off"
            onPressed={() => close({ receipt, state: 'cancelled' })}
          />
        </p>
      ))}
    </BottomSheet>
  )
}
