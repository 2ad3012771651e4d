import type { ReactNode, Ref } from 'react'

interface EveningSkyProps {
  readonly children: ReactNode
  readonly ref?: Ref<HTMLDivElement>
}

/** The gradient behind the pages of a reading. It is as high as their whole content. */
export const EveningSky = ({ children, ref }: EveningSkyProps) => (
  <div className="h-full overflow-y-auto">
    <div ref={ref} className="flex min-h-full flex-col bg-white">
      <div className="flex grow flex-col gap-8 bg-linear-to-b from-primary/70 to-secondary/70 px-16 pt-20 pb-safe-32 wrap-anywhere">
        {children}
      </div>
    </div>
  </div>
)
