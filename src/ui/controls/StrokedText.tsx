interface StrokedTextProps {
  readonly text: string
  readonly strokeWidth: number
  /** Classes for the style and colour of the text. */
  readonly className?: string
  readonly strokeColor?: string
}

/** Text with an outline. `paint-order` keeps the outline from covering the glyphs. */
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
