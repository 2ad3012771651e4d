import type { ReactNode } from 'react'

import { RoundBackButton } from './RoundBackButton'

interface ScreenProps {
  readonly title?: string
  readonly onBack: () => void
  /** Stands at the right of the bar. */
  readonly action?: ReactNode
  readonly children: ReactNode
}

/** What fills the screen, under a bar with the way back and a title. */
export const Screen = ({ title, onBack, action, children }: ScreenProps) => (
  <div className="flex h-full flex-col">
    <header className="shrink-0 pt-safe-0">
      {/* The title stands in the middle as long as there is room for that, and the action under it where there is none: a line of it holds ten letters. */}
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
