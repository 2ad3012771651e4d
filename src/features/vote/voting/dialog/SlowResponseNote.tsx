import { useEffect, useState } from 'react'

import { useTexts } from '#/l10n'

/** In milliseconds. */
const DELAY = 4_000

/** Appears when the response takes long. Does not say that the vote will count. */
export function SlowResponseNote({ isWaiting }: { isWaiting: boolean }) {
  const t = useTexts()
  const [isVisible, setVisible] = useState(false)
  useEffect(() => {
    if (!isWaiting) return
    const timer = setTimeout(() => setVisible(true), DELAY)
    return () => {
      clearTimeout(timer)
      setVisible(false)
    }
  }, [isWaiting])
  return (
    <p
      aria-live="polite"
      className="px-64 text-center text-12/16 font-semibold text-balance text-accessible-primary not-empty:-mt-16 not-empty:pb-20"
    >
      {isVisible && t.waitingForAnswer}
    </p>
  )
}
