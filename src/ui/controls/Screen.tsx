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
      {/* The title stands in the middle as long as there is room for that. */}
      <div className="grid min-h-56 grid-cols-[minmax(max-content,1fr)_minmax(0,auto)_minmax(max-content,1fr)] items-center gap-8 px-16 py-6">
        <RoundBackButton onClick={onBack} />
        <h1 className="line-clamp-2 text-center text-16/22 font-bold">{title}</h1>
        <div className="justify-self-end">{action}</div>
      </div>
    </header>
    <div className="min-h-0 grow">{children}</div>
  </div>
)
