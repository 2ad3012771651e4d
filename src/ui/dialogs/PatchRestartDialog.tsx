/*
 * Tells the user that an update is ready and lists the steps for closing the app, in a dialog
 * without buttons.
 */
import { Dialog } from '@base-ui/react/dialog'

import { useTexts } from '#/l10n'

import { ModalDialog } from './ModalDialog'
import { preventDismiss } from './use-dialog-root'

export function PatchRestartDialog() {
  const t = useTexts()
  // With `onDismiss` omitted, `useDialogRoot` would call `close()`. No `label` is needed, since
  // `Dialog.Title` names the dialog.
  return (
    <ModalDialog
      onDismiss={preventDismiss}
      className="flex w-[calc(100vw---spacing(80))] max-w-[520px] min-w-min flex-col gap-16 rounded-28 bg-white p-24"
    >
      <Dialog.Title className="text-20 font-bold hyphens-auto">{t.updateReady}</Dialog.Title>
      <Dialog.Description className="text-grey-700">{t.updateReadyExplanation}</Dialog.Description>
      <div className="rounded-8 bg-grey-100 p-12">
        <p className="mb-8 font-bold">{t.howToCloseApp}</p>
        <p>{t.closeAppStep1}</p>
        <p>{t.closeAppStep2}</p>
        <p>{t.closeAppStep3}</p>
      </div>
    </ModalDialog>
  )
}
