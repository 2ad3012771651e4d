/*
 * Shows a message with up to two buttons and reports the choice through the overlay's result. The
 * confirm button closes with true and the cancel button with false. `showSimpleDialog` turns every
 * result other than true into false, so its callers cannot tell a cancel from a dismissal.
 */
import { Dialog } from '@base-ui/react/dialog'
import type { ReactNode } from 'react'

import { useTexts } from '#/l10n'
import { useOnShown, useOverlay } from '#/navigation'

import { ErrorIcon } from '../icons'
import { DialogButton, DialogCard } from './DialogCard'
import { HiddenCloseButton } from './HiddenCloseButton'

export interface SimpleDialogProps {
  readonly title?: string
  readonly content?: string
  readonly contentWidget?: ReactNode
  /**
   * Left out, it looks like `normal`, because only `error` is tested for.
   */
  readonly type?: 'normal' | 'error'
  /** Adds a cancel button. */
  readonly cancel?: boolean
  /** False removes the confirm button. */
  readonly ok?: boolean
  readonly onShown?: () => void
}

export function SimpleDialog(props: SimpleDialogProps) {
  const { title, content, contentWidget, type, cancel = false, ok = true, onShown } = props
  useOnShown(onShown)
  const t = useTexts()
  const { close } = useOverlay<boolean>()
  const isError = type === 'error'
  // The dialog takes its accessible name from `Dialog.Title`. Without a title the content has to
  // fill that role, otherwise it is the description. An empty title counts as none. Content such
  // as "a\nb" becomes two block spans.
  const Content = title ? Dialog.Description : Dialog.Title
  return (
    <DialogCard className={`flex flex-col gap-12 ${isError ? 'text-point-900 shadow-[0_0_10px_2px_#d7d7dc]' : ''}`}>
      {isError && <ErrorIcon className="size-40 self-center" />}
      {title && <Dialog.Title className="text-18 font-bold">{title}</Dialog.Title>}
      {/* A block for each line, because browsers do not balance text that contains line breaks. */}
      {content && (
        <Content>
          {content.split('\n').map((line, index) => (
            <span key={index} className="block min-h-lh">
              {line}
            </span>
          ))}
        </Content>
      )}
      {contentWidget}
      {!ok && !cancel && <HiddenCloseButton />}
      <div className="mt-16 flex flex-wrap">
        {cancel && <DialogButton onClick={() => close(false)}>{t.cancel}</DialogButton>}
        {ok && (
          <DialogButton className={isError ? '' : 'text-accessible-primary'} onClick={() => close(true)}>
            {t.confirm}
          </DialogButton>
        )}
      </div>
    </DialogCard>
  )
}
