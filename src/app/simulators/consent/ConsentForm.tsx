/*
 * Asks for consent in a modal dialog and closes the overlay with yes or no. The awaiting
 * showConsentForm receives that answer.
 */
import { Dialog } from '@base-ui/react/dialog'

import { useOverlay } from '#/navigation'
import { QuorviActionButton } from '#/ui/controls/ActionButton'
import { ModalDialog } from '#/ui/dialogs/ModalDialog'

/** Simulates the consent form of the ad service. */
export function ConsentForm() {
  const { close } = useOverlay<'yes' | 'no'>()
  // Base UI uses the title and description as the accessible name and description of the
  // surrounding dialog, which is why ModalDialog gets no label here.
  return (
    <ModalDialog className="w-313 rounded-20 bg-white p-20">
      <Dialog.Title className="text-18 font-bold">Adverts that know you?</Dialog.Title>
      <Dialog.Description className="py-12 text-grey-700">
        A stand-in on this machine for the form of the advert service.
      </Dialog.Description>
      <div className="grid grid-cols-2 gap-8">
        <QuorviActionButton variant="secondary" label="Refuse" onPressed={() => close('no')} />
        <QuorviActionButton label="Agree" onPressed={() => close('yes')} />
      </div>
    </ModalDialog>
  )
}
