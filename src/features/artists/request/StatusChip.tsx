/*
 * Draws a small label whose colours come from a named tint. `tints` is exported because the
 * candidate mark and the dialog's notice use the same colours on elements of another shape.
 */
import type { ReactNode } from 'react'

/** Text colours with enough contrast on a tint of the same colour. */
export const tints = {
  good: 'bg-[color-mix(in_srgb,#17703f_10%,white)] text-[#17703f] inset-ring-[#17703f]/30',
  bad: 'bg-[color-mix(in_srgb,#c0262d_10%,white)] text-[#b3212a] inset-ring-[#c0262d]/30',
  open: 'bg-[color-mix(in_srgb,#c26a00_12%,white)] text-[#9a4a00] inset-ring-[#9a4a00]/30',
  quiet: 'bg-grey-100 text-grey-700 inset-ring-grey-300',
}

export const StatusChip = ({ tint, children }: { tint: keyof typeof tints; children: ReactNode }) => (
  <span
    className={`flex min-h-28 shrink-0 items-center gap-4 rounded-14 px-10 text-12 font-bold inset-ring-1 [&_svg]:size-16 ${tints[tint]}`}
  >
    {children}
  </span>
)
