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

/** A text with a bar under each of its lines, as wide as the line. */
export const UnderlinedText = ({
  text,
  className = '',
  underlineColor = 'var(--color-primary)',
  underlineThickness,
  gap,
  maxLines,
}: UnderlinedTextProps) => (
  <span
    style={{
      // One by one: an iPhone does not know them in one line.
      textDecorationLine: 'underline',
      textDecorationColor: underlineColor,
      textDecorationThickness: points(underlineThickness),
      textUnderlineOffset: points(gap),
      paddingBottom: points(gap + underlineThickness),
      WebkitLineClamp: maxLines,
    }}
    className={`w-fit max-w-full [text-decoration-skip-ink:none] [text-underline-position:under] ${maxLines ? 'line-clamp-1' : 'inline-block'} ${className}`}
  >
    {text}
  </span>
)
