import type { ReactNode } from 'react'

import { fullScreenPage, overlay, show } from '#/navigation'

import type { SimpleDialogProps } from './SimpleDialog'

// The dialogs that any code may open. What they are made of is fetched with the first of them.

export const simpleDialog = overlay<SimpleDialogProps, boolean>('SimpleDialog', () =>
  import('./SimpleDialog').then((module) => module.SimpleDialog),
)
const fullScreenDialog = fullScreenPage<{ label: string; children: ReactNode }, unknown>('FullScreenDialog', () =>
  import('./FullScreenDialog').then((module) => module.FullScreenDialog),
)
const patchRestartDialog = overlay('PatchRestartDialog', () =>
  import('./PatchRestartDialog').then((module) => module.PatchRestartDialog),
)

/** Tells or asks something; true when the person confirmed. */
export const showSimpleDialog = async (dialog: SimpleDialogProps): Promise<boolean> =>
  (await show(simpleDialog(dialog))) === true

/** Covers the screen with content that needs no entry of its own; the content may close it with an answer. */
export const showFullScreenDialog = <Answer = void>(label: string, content: ReactNode) =>
  show(fullScreenDialog({ label, children: content })) as Promise<Answer | undefined>

/** An update is ready and waits for the application to be closed: only that ends this dialog. */
export const showPatchRestartDialog = () => show(patchRestartDialog())
