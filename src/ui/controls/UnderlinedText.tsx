import { points } from '../pictures/points'

interface UnderlinedTextProps {
  readonly text: string
  /** The style of the text, as classes. */
  readonly className?: string
  readonly underlineColor?: string
  readonly underlineThickness: number
  readonly gap: number
  readonly maxLines?: number
}

/** A text over a bar that is as wide as the text. */
export const UnderlinedText = ({
  text,
  className = '',
  underlineColor = 'var(--color-primary)',
  underlineThickness,
  gap,
  maxLines,
}: UnderlinedTextProps) => (
  <span
    style={{ borderBottom: `${points(underlineThickness)} solid ${underlineColor}`, paddingBottom: points(gap) }}
    className="inline-block w-fit max-w-full"
  >
    <span
      style={maxLines ? { WebkitLineClamp: maxLines } : undefined}
      className={`${maxLines ? 'line-clamp-1' : 'block'} ${className}`}
    >
      {text}
    </span>
  </span>
)
