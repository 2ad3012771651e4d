/*
 * Previews the picture and text to be shared and closes with true when the button is tapped.
 * Closing it in another way does not give true, and showSharePanel then reports that nothing was
 * shared.
 */
import { useTexts } from '#/l10n'
import { useOverlay } from '#/navigation'
import { QuorviActionButton } from '#/ui/controls/ActionButton'
import { ModalDialog } from '#/ui/dialogs/ModalDialog'

export interface SharePanelProps {
  /**
   * An object URL that showSharePanel revokes once the panel has closed, so it must not be kept
   * for later.
   */
  readonly url: string
  readonly subject: string
  readonly text: string
}

/** Simulates the share sheet of a phone. */
export function SharePanel({ url, subject, text }: SharePanelProps) {
  const t = useTexts()
  const { close } = useOverlay<boolean>()
  // There is no Dialog.Title here, so the subject is passed as the label.
  return (
    <ModalDialog label={subject} className="grid w-313 grid-cols-[minmax(0,1fr)] gap-16 rounded-20 bg-white p-20">
      <img src={url} alt={subject} className="max-h-[45dvh] w-full object-contain" />
      <p className="text-14 leading-[1.45] [overflow-wrap:anywhere] whitespace-pre-line">{text.trim()}</p>
      <QuorviActionButton label={t.share} onPressed={() => close(true)} />
    </ModalDialog>
  )
}
