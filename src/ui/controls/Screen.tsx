import type { ReactNode } from 'react'

import { RoundBackButton } from './RoundBackButton'

interface ScreenProps {
  readonly title?: string | undefined
  readonly onBack: () => void
  /** Stands at the right of the bar. */
  readonly action?: ReactNode
  readonly children: ReactNode
}

/** What fills the screen, under a bar with the way back and a title. */
export const Screen = ({ title, onBack, action, children }: ScreenProps) => (
  <div className="flex h-full flex-col">
    <header className="shrink-0 pt-safe-0">
      <div className="relative grid min-h-56 place-items-center py-6">
        <div className="absolute left-16">
          <RoundBackButton onClick={onBack} />
        </div>
        {title && <h1 className="line-clamp-2 max-w-[65%] text-center text-16/22 font-bold">{title}</h1>}
        {action && <div className="absolute right-16">{action}</div>}
      </div>
    </header>
    <div className="min-h-0 grow">{children}</div>
  </div>
)
