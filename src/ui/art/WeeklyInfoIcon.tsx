/** A calendar with an "i", for the explanation of weekly votes. Has the colour of the text. */
export const WeeklyInfoIcon = ({ className = 'size-16' }: { className?: string }) => (
  <svg
    aria-hidden
    viewBox="0 0 24 24"
    className={className}
    fill="none"
    stroke="currentColor"
    strokeWidth={2}
    strokeLinecap="round"
    strokeLinejoin="round"
  >
    <path d="M6 4H18A3 3 0 0 1 21 7V18A3 3 0 0 1 18 21H6A3 3 0 0 1 3 18V7A3 3 0 0 1 6 4ZM8 2V5.5M16 2V5.5M12 13V17M12 9.5V9.6" />
  </svg>
)
