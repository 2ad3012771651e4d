import { points } from '../pictures/points'

interface UnderlinedTextProps {
  readonly text: string
  /** Classes for the style of the text. */
  readonly className?: string
  readonly underlineColor?: string
  readonly underlineThickness: number
  readonly gap: number
  readonly maxLines?: number
}

/** Text with a bar under each line. Thickness and gap are in points of the design. */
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
      // iPhones do not support the `text-decoration` shorthand.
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
