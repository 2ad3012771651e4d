/*
 * Shows a heading that folds its content in and out, built on the native `details` element. The
 * browser keeps the open state and React does not track it, so the parent gets no notice of a
 * change. `startsOpen` is applied at first and again only when its value changes.
 */
import type { MouseEvent, ReactNode } from 'react'

import { ArrowDownIcon } from '../icons'

interface CollapsibleCardProps {
  readonly heading: ReactNode
  readonly startsOpen?: boolean
  /** A tap on the content collapses the card too. */
  readonly collapsesOnTap?: boolean
  /** Classes for the colours of background and border. */
  readonly look?: string
  readonly children: ReactNode
}

/**
 * Closes the card by changing the DOM directly, as there is no state to set. Clicks bubble, so a
 * tap on a link or button inside the content collapses the card too.
 */
const collapse = ({ currentTarget }: MouseEvent) => currentTarget.closest('details')?.removeAttribute('open')

export const CollapsibleCard = ({
  heading,
  startsOpen,
  collapsesOnTap = false,
  look = 'border-grey-200',
  children,
}: CollapsibleCardProps) => (
  <details open={startsOpen} className={`group rounded-12 border px-15 ${look}`}>
    <summary className="flex min-h-48 cursor-pointer list-none items-center gap-12 py-14 [&::-webkit-details-marker]:hidden">
      <span className="min-w-0 grow wrap-anywhere">{heading}</span>
      <ArrowDownIcon
        aria-hidden
        className="size-20 shrink-0 text-grey-600 transition-[rotate] duration-200 group-open:rotate-180 group-open:text-accessible-primary"
      />
    </summary>
    <div
      onClick={collapsesOnTap ? collapse : undefined}
      className="border-t border-grey-200 py-14 text-14/22 wrap-anywhere"
    >
      {children}
    </div>
  </details>
)
