import { Dialog } from '@base-ui/react/dialog'
import type { ReactNode } from 'react'

import { useTexts } from '#/l10n'
import { useOverlay } from '#/navigation'

import { ErrorIcon } from '../icons'
import { ModalDialog } from './ModalDialog'

export interface SimpleDialogProps {
  readonly title?: string
  readonly content?: string
  readonly contentWidget?: ReactNode
  readonly type?: 'normal' | 'error'
  /** Adds a button that refuses. */
  readonly cancel?: boolean
  /** False leaves out the button that confirms. */
  readonly ok?: boolean
}

const button = 'press min-h-48 min-w-fit flex-1 rounded-12 px-12 py-8 text-16 font-bold active:bg-grey-100'

export function SimpleDialog({ title, content, contentWidget, type, cancel = false, ok = true }: SimpleDialogProps) {
  const t = useTexts()
  const { close } = useOverlay<boolean>()
  const isError = type === 'error'
  const Content = title ? Dialog.Description : Dialog.Title
  return (
    <ModalDialog
      className={`flex w-[calc(100vw---spacing(80))] max-w-[520px] min-w-min flex-col gap-12 rounded-12 bg-white px-20 pt-28 pb-20 text-center ${isError ? 'text-point-900 shadow-[0_0_10px_2px_#d7d7dc]' : ''}`}
    >
      {isError && <ErrorIcon className="size-40 self-center" />}
      {title && <Dialog.Title className="text-18 font-bold">{title}</Dialog.Title>}
      {/* Each line is a block of its own: browsers balance no text with breaks in it. */}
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
      <div className="mt-16 flex flex-wrap">
        {cancel && (
          <button type="button" className={button} onClick={() => close(false)}>
            {t.cancel}
          </button>
        )}
        {ok && (
          <button
            type="button"
            className={`${button} ${isError ? '' : 'text-accessible-primary'}`}
            onClick={() => close(true)}
          >
            {t.confirm}
          </button>
        )}
      </div>
    </ModalDialog>
  )
}
