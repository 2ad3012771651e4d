import type { ReactNode } from 'react'

import { ArrowDownIcon } from '../icons'

interface FoldingCardProps {
  /** What stands there folded. */
  readonly heading: ReactNode
  /** The colour of its ground and outline, as classes. */
  readonly look?: string
  readonly children: ReactNode
}

/** A card that a tap unfolds and folds again. */
export const FoldingCard = ({ heading, look = 'inset-ring-grey-200', children }: FoldingCardProps) => (
  <details className={`group rounded-12 px-16 inset-ring-1 ${look}`}>
    <summary className="flex min-h-48 cursor-pointer list-none items-center gap-12 py-14 [&::-webkit-details-marker]:hidden">
      <span className="min-w-0 grow wrap-anywhere">{heading}</span>
      <ArrowDownIcon
        aria-hidden
        className="size-20 shrink-0 text-grey-600 transition-[rotate] duration-200 group-open:rotate-180 group-open:text-accessible-primary"
      />
    </summary>
    <div className="border-t border-grey-200 py-14 text-14/22 wrap-anywhere">{children}</div>
  </details>
)
