import type { ComponentProps } from 'react'

interface GrowingTextProps extends ComponentProps<'textarea'> {
  readonly value: string
}

/** As many letters as the backend takes anywhere but in a post. */
const MAX_LENGTH = 10_000

/** A text that is as high as what is written, within the heights of its class. No iPhone does that by itself yet. */
export const AutoGrowTextarea = ({ className = '', maxLength = MAX_LENGTH, ...field }: GrowingTextProps) => (
  <span className="grid min-w-0 grow grid-cols-1 *:col-start-1 *:row-start-1">
    {/* The same words, which nobody sees or finds, and the line that has just begun. */}
    <span
      aria-hidden
      data-words={`${field.value || (field.placeholder ?? '')}\u200B`}
      style={field.style}
      className={`invisible overflow-hidden wrap-anywhere whitespace-pre-wrap before:content-[attr(data-words)] ${className}`}
    />
    <textarea {...field} maxLength={maxLength} className={`size-full resize-none ${className}`} />
  </span>
)
