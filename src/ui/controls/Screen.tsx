import type { ReactNode } from 'react'

import { RoundBackButton } from './RoundBackButton'

interface ScreenProps {
  readonly title?: string
  readonly onBack: () => void
  /** Shown at the right end of the bar. */
  readonly action?: ReactNode
  readonly children: ReactNode
}

/** The layout of a full-screen overlay: a bar with a back button and a title, and the content below. */
export const Screen = ({ title, onBack, action, children }: ScreenProps) => (
  <div className="flex h-full flex-col">
    <header className="shrink-0 pt-safe-0">
      {/* The title is centred if there is room. It is at least 10 characters wide: in a narrow bar the action moves below it. */}
      <div className="flex min-h-56 flex-wrap items-center gap-8 px-16 py-6">
        <div className="min-w-max flex-1">
          <RoundBackButton onClick={onBack} />
        </div>
        {title && (
          <h1 className="line-clamp-4 max-w-max flex-[1000_1_min-content] text-center text-16/22 font-bold before:block before:w-[10ch]">
            {title}
          </h1>
        )}
        <div className="flex min-w-max flex-1 justify-end">{action}</div>
      </div>
    </header>
    <div className="min-h-0 grow">{children}</div>
  </div>
)
