/**
 * Draws a short decorative bar between sections, hidden from screen readers.
 */
export const FortuneDivider = ({ className = 'bg-white' }: { className?: string }) => (
  <span aria-hidden className={`mx-auto my-24 block h-4 w-48 rounded-full ${className}`} />
)
