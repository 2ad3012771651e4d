import type { ReactNode } from 'react'

import { points } from '../pictures/points'
import { QuorviActionButton } from './ActionButton'

interface StoreListTileProps {
  readonly leading: ReactNode
  readonly leadingWidth: number
  readonly title: string
  readonly badge?: ReactNode
  readonly subtitle: ReactNode
  readonly actionLabel: string
  /** The labels of all rows: each button is as wide as the widest. */
  readonly allLabels: readonly string[]
  /** Without it the button is disabled. */
  readonly onPressed: (() => void) | undefined
  readonly isLoading: boolean
  readonly loadingLabel: string
  /** Classes for the border. */
  readonly className: string
}

/** A product or reward with a button, which moves below the text if the row is too narrow. */
export function StoreListTile(props: StoreListTileProps) {
  const { leading, leadingWidth, title, badge, subtitle, allLabels, className, ...action } = props
  return (
    <li className={`flex flex-wrap items-center gap-x-16 gap-y-8 ${className}`}>
      {/* Partly in `ch`, so that the button moves down earlier if the system font is larger. */}
      <div style={{ flexBasis: `calc(${points(leadingWidth + 16)} + 12ch)` }} className="flex grow items-center gap-16">
        {leading}
        <div className="flex min-w-0 grow flex-col gap-4">
          <h3 className="flex flex-wrap items-center gap-x-8 gap-y-4 text-16 font-semibold wrap-anywhere">
            {title}
            {badge}
          </h3>
          {subtitle}
        </div>
      </div>
      <span className="relative ml-auto grid min-w-72 shrink-0">
        <QuorviActionButton
          label={action.actionLabel}
          onPressed={action.onPressed}
          isLoading={action.isLoading}
          loadingLabel={action.loadingLabel}
          className="col-start-1 row-start-1 tabular-nums"
        />
        <span
          aria-hidden
          className="invisible col-start-1 row-start-1 h-0 px-16 text-14 font-semibold whitespace-pre tabular-nums"
        >
          {allLabels.join('\n')}
        </span>
      </span>
    </li>
  )
}
