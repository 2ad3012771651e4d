/*
 * A full-width row with a title, an optional detail and something at its end, by default an arrow.
 * It can be tapped only if it has a handler.
 */
import type { ReactNode } from 'react'

import { ArrowRightIcon } from '../icons'

interface QuorviListItemProps {
  readonly title: string
  readonly onTap?: () => void
  /** Shown beside the title, or below it in a narrow row. */
  readonly detail?: ReactNode
  /** Replaces the arrow. */
  readonly trailing?: ReactNode
}

export function QuorviListItem({ title, onTap, detail, trailing }: QuorviListItemProps) {
  // Without a handler the row is a plain `div`, so that keyboard and screen readers do not meet a
  // button that does nothing. The arrow does not depend on this: to hide it, pass `false` as
  // `trailing`, since `null` still shows it.
  const Row = onTap ? 'button' : 'div'
  return (
    <Row
      {...(onTap ? { type: 'button', onClick: onTap } : {})}
      className="@container flex min-h-61 w-full items-center gap-8 border-b border-grey-200 py-12 text-left transition-colors active:[button]:bg-grey-100"
    >
      <span className="flex min-w-0 grow flex-col gap-x-8 gap-y-4 @min-[38ch]:flex-row @min-[38ch]:flex-wrap @min-[38ch]:items-center">
        <span className={`text-16 font-medium ${detail ? '@min-[38ch]:max-w-[45%] min-w-min' : 'grow'}`}>{title}</span>
        {detail && <span className="min-w-0 @min-[38ch]:flex-[1_1_13ch]">{detail}</span>}
      </span>
      {trailing ?? <ArrowRightIcon className="-mr-6 size-20 shrink-0" />}
    </Row>
  )
}
