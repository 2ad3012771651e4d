import { useEffect, useState } from 'react'

import { useTexts } from '#/l10n'

/** From then on people wonder whether anything still happens. */
const TIMEOUT = 4_000

/** Says that the answer is still to come, and promises nothing about it. */
export function SlowResponseNote({ isWaiting }: { isWaiting: boolean }) {
  const t = useTexts()
  const [isLong, setLong] = useState(false)
  useEffect(() => {
    if (!isWaiting) return
    const timer = setTimeout(() => setLong(true), TIMEOUT)
    return () => {
      clearTimeout(timer)
      setLong(false)
    }
  }, [isWaiting])
  return (
    <p
      aria-live="polite"
      className="px-64 text-center text-12/16 font-semibold text-balance text-accessible-primary not-empty:-mt-16 not-empty:pb-20"
    >
      {isLong && t.waitingForAnswer}
    </p>
  )
}
