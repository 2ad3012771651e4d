/** A wavy top edge across the full width, in the colour of the text. */
export const Wave = ({ className = 'h-24' }: { className?: string }) => (
  <svg viewBox="0 0 4 2" preserveAspectRatio="none" aria-hidden className={`w-full ${className}`}>
    <path d="M0 2Q1 0 2 1T4 2Z" fill="currentColor" />
  </svg>
)
