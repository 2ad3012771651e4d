/** Icon for a user or artist without an image. Has the colour of the text. */
export const PersonMark = ({ className }: { className: string }) => (
  <svg aria-hidden viewBox="0 0 24 24" className={className} fill="currentColor">
    <circle cx="12" cy="8.2" r="4.6" />
    <path
      d="M3.4 21Q3.8 14.6 12 14.6Q20.2 14.6 20.6 21Z"
      stroke="currentColor"
      strokeWidth="1.2"
      strokeLinejoin="round"
    />
  </svg>
)
