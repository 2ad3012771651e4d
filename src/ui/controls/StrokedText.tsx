interface StrokedTextProps {
  readonly text: string
  readonly strokeWidth: number
  /** Style and colour of the letters, as classes. */
  readonly className?: string
  readonly strokeColor?: string
}

/** Letters with an outline around them, which `paint-order` draws under their fill. */
export const StrokedText = ({
  text,
  strokeWidth,
  className = 'typo-title18B text-white',
  strokeColor = 'var(--color-primary)',
}: StrokedTextProps) => (
  <span
    style={{ paintOrder: 'stroke fill', WebkitTextStroke: `${strokeWidth}px ${strokeColor}`, strokeLinejoin: 'round' }}
    className={className}
  >
    {text}
  </span>
)
