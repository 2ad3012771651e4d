import { contrastTextColorFor } from '../color'

/** A short word on a colour of its own, such as #ff8a70. */
export const QuorviStatusBadge = ({ label, color }: { label: string; color: string }) => (
  <span
    style={{ background: `linear-gradient(${color}, ${color}), white`, color: contrastTextColorFor(color) }}
    className="inline-block rounded-full px-8 py-4 text-center text-12 font-semibold"
  >
    {label}
  </span>
)
