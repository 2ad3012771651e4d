import type { ReactNode } from 'react'

import { fullScreenPage, overlay, show } from '#/navigation'

import type { SimpleDialogProps } from './SimpleDialog'

// Dialogs that any module can open. Their components are loaded on demand.

export const simpleDialog = overlay<SimpleDialogProps, boolean>('SimpleDialog', () =>
  import('./SimpleDialog').then((module) => module.SimpleDialog),
)
const fullScreenDialog = fullScreenPage<{ label: string; children: ReactNode }, unknown>('FullScreenDialog', () =>
  import('./FullScreenDialog').then((module) => module.FullScreenDialog),
)
const patchRestartDialog = overlay('PatchRestartDialog', () =>
  import('./PatchRestartDialog').then((module) => module.PatchRestartDialog),
)

/** Resolves to true if the user confirms. */
export const showSimpleDialog = async (dialog: SimpleDialogProps): Promise<boolean> =>
  (await show(simpleDialog(dialog))) === true

/** Shows content on the full screen without an `overlay()` of its own. Resolves to what the content passes to `close`. */
export const showFullScreenDialog = <Result = void>(label: string, content: ReactNode) =>
  show(fullScreenDialog({ label, children: content })) as Promise<Result | undefined>

/** Asks the user to close the app, because an update is installed at the next start. The dialog cannot be dismissed. */
export const showPatchRestartDialog = () => show(patchRestartDialog())
