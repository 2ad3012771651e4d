import type { ComponentProps } from 'react'

import { ModalDialog } from './ModalDialog'

/** The white card of a short message or question. */
export const DialogCard = ({ className = '', ...dialog }: ComponentProps<typeof ModalDialog>) => (
  <ModalDialog
    {...dialog}
    className={`w-[calc(100vw---spacing(80))] max-w-[520px] min-w-min rounded-12 bg-white px-20 pt-28 pb-20 text-center ${className}`}
  />
)

/** Shares a row with the other buttons, or wraps if their labels are long. The parent must be `flex flex-wrap`. */
export const DialogButton = ({ className = '', ...button }: ComponentProps<'button'>) => (
  <button
    type="button"
    {...button}
    className={`press min-h-48 min-w-fit flex-1 rounded-12 px-12 py-8 text-16 font-bold active:bg-grey-100 ${className}`}
  />
)
