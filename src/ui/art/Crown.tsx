// Inline SVG appears ten times as fast as an image file.

/** By rank: colours of the metal, its shadow and the number, and the path of the number. */
const CROWNS = [
  ['#f5bc35', '#b97a08', '#4a2600', 'M11 14.2L12.6 13V18.6'],
  ['#b4bac8', '#6f7687', '#3b4152', 'M10.3 14.4Q10.5 13 12 13Q13.7 13 13.7 14.5Q13.7 15.6 10.3 18.6H13.9'],
  [
    '#d99a5b',
    '#935a22',
    '#4a2600',
    'M10.3 13H13.6L11.8 15.2Q13.9 15.3 13.9 16.9Q13.9 18.6 12 18.6Q10.5 18.6 10.1 17.5',
  ],
] as const

export const hasCrown = (rank: number): rank is 1 | 2 | 3 => CROWNS[rank - 1] !== undefined

export function Crown({ rank, label, className }: { rank: 1 | 2 | 3; label: string; className: string }) {
  const [metal, shadow, ink, number] = CROWNS[rank - 1]!
  return (
    <svg role="img" aria-label={label} viewBox="0 0 24 24" className={className} strokeLinejoin="round">
      <path d="M3.6 8.2L8 11L12 4.6L16 11L20.4 8.2L18.8 20.4H5.2Z" fill={metal} stroke={metal} strokeWidth="2" />
      <g fill={shadow}>
        <circle cx="12" cy="3.6" r="2" />
        <circle cx="3.2" cy="7.4" r="1.7" />
        <circle cx="20.8" cy="7.4" r="1.7" />
      </g>
      <path d={number} fill="none" stroke={ink} strokeWidth="1.9" strokeLinecap="round" />
    </svg>
  )
}
