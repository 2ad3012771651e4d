/*
 * Lays out a modal page whose close button floats over the content. The button comes after the
 * children so that it is painted above them, and its offsets grow with the safe area to stay clear
 * of a notch.
 */
import type { ReactNode } from 'react'

import { useTexts } from '#/l10n'
import { useOverlay } from '#/navigation'

import { CancelIcon } from '../icons'

/** Fills the screen, with a close button at the top right. */
export function FullScreenDialog({ label, children }: { label: string; children: ReactNode }) {
  const t = useTexts()
  const { close } = useOverlay()
  return (
    <div role="dialog" aria-modal aria-label={label} className="relative h-full bg-white pb-safe-0">
      {children}
      <button
        type="button"
        aria-label={t.close}
        onClick={() => close()}
        className="press absolute top-[max(--spacing(50),env(safe-area-inset-top))] right-[max(--spacing(15),env(safe-area-inset-right))] grid size-48 place-items-center rounded-full bg-black/50 text-white"
      >
        <CancelIcon className="size-24" />
      </button>
    </div>
  )
}
