import { useState } from 'react'

import type { UnsentWords } from './unsent-words'

/** What goes with a form's words; whoever leaves the form and comes back finds it there like them. */
export function useUnsentFiles<Words>({ files, attach }: UnsentWords<Words>) {
  const [attached, setAttached] = useState(files)
  const change = (next: readonly File[]) => {
    attach(next)
    setAttached(next)
  }
  return [attached, change] as const
}
