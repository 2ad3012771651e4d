/*
 * Lists the test accounts and the possible failures of a sign-in, and closes the overlay with the
 * one that is tapped. The result has two shapes: the whole account object for a sign-in that
 * works, or a string key for one that fails. Whoever awaits it has to tell the two apart.
 */
import { Dialog } from '@base-ui/react/dialog'

import { useOverlay } from '#/navigation'
import type { SignInProvider } from '#/platform/sign-in'
import { ModalDialog } from '#/ui/dialogs/ModalDialog'

import type { SimulatedResult } from '.'
import { accounts } from './accounts'

/**
 * The keys are the results and the values only the button labels: "No network" closes with
 * offline. A renamed key therefore changes what the caller receives, while a label can be reworded
 * freely.
 */
const failures = {
  canceled: 'Cancel',
  offline: 'No network',
  noToken: 'No id token',
  otherState: 'Answer to another request',
} as const

/** Simulates the sign-in page of a provider. The developer chooses an account or a failure. */
export function ProviderSimulator({ provider }: { provider: SignInProvider }) {
  const { close } = useOverlay<SimulatedResult>()
  // Accounts are keyed by email and failures by their result key. The cast on the failure restores
  // the type that Object.entries widens to string.
  return (
    <ModalDialog className="w-[calc(100vw---spacing(48))] max-w-[520px] rounded-20 bg-white p-20">
      <Dialog.Title className="text-18 font-bold">
        Sign in with <span className="capitalize">{provider}</span>
      </Dialog.Title>
      <Dialog.Description className="text-grey-700">A stand-in on this machine. Who are you?</Dialog.Description>
      <ul className="my-12">
        {accounts.map((account) => (
          <li key={account.email} className="border-b border-grey-200">
            <button type="button" className="press min-h-48 w-full py-8 text-left" onClick={() => close(account)}>
              <span className="block font-bold">{account.name}</span>
              <span className="block text-12 text-grey-700">{account.about}</span>
            </button>
          </li>
        ))}
      </ul>
      <div className="flex flex-wrap gap-8">
        {Object.entries(failures).map(([failure, label]) => (
          <button
            key={failure}
            type="button"
            className="press min-h-44 rounded-12 px-12 text-12 inset-ring-1 inset-ring-grey-400"
            onClick={() => close(failure as keyof typeof failures)}
          >
            {label}
          </button>
        ))}
      </div>
    </ModalDialog>
  )
}
