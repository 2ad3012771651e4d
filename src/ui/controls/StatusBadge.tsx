import { contrastTextColorFor } from '../color'

/** `color` is a CSS hex colour, which may be translucent. The text is black or white, whichever is readable on it. */
export const QuorviStatusBadge = ({ label, color }: { label: string; color: string }) => (
  <span
    style={{ background: `linear-gradient(${color}, ${color}), white`, color: contrastTextColorFor(color) }}
    className="inline-block rounded-full px-8 py-4 text-center text-12 font-semibold"
  >
    {label}
  </span>
)
