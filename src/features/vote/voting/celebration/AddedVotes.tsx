import { useEffect, useState } from 'react'

import { formatCount, useTexts } from '#/l10n'
import { prefersReducedMotion } from '#/ui/motion/prefers-reduced-motion'

/** In points: the font size is this divided by the length of the number, so that a long one fits the card. */
const WIDTH = 190

/** Animates from 0 to the total, with ease-out. Jumps to it if the user prefers reduced motion. */
function useCountUp(total: number): number {
  const [shown, setShown] = useState(0)
  useEffect(() => {
    const duration = prefersReducedMotion() ? 1 : 900
    const start = performance.now()
    let frame = requestAnimationFrame(function count(time) {
      const left = 1 - Math.min(Math.max(time - start, 0) / duration, 1)
      setShown(Math.round(total * (1 - left ** 3)))
      if (left > 0) frame = requestAnimationFrame(count)
    })
    return () => cancelAnimationFrame(frame)
  }, [total])
  return shown
}

export function AddedVotes({ total }: { total: number }) {
  const t = useTexts()
  const shown = useCountUp(total)
  const label = t.plusAmount(formatCount(total))
  return (
    <div className="flex min-h-120 min-w-min flex-1 flex-col items-center justify-center gap-8 rounded-20 border border-white/35 bg-[linear-gradient(135deg,var(--color-primary)_58%,var(--color-secondary)_118%)] px-8 text-center text-white shadow-[0_8px_14px_color-mix(in_srgb,var(--color-primary)_35%,transparent)]">
      <span className="typo-caption12B opacity-90">{t.addedVotes}</span>
      <span
        role="img"
        aria-label={label}
        className="leading-none font-bold tabular-nums"
        style={{ fontSize: `calc(var(--spacing) * ${Math.min(26, WIDTH / label.length)})` }}
      >
        {t.plusAmount(formatCount(shown))}
      </span>
    </div>
  )
}
