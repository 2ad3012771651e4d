import type { ComponentProps } from 'react'

interface AutoGrowTextareaProps extends ComponentProps<'textarea'> {
  readonly value: string
}

/** The backend rejects longer texts, except in posts. */
const MAX_LENGTH = 10_000

/** Grows with its text, within the min and max height of `className`. iPhones do not support `field-sizing`. */
export const AutoGrowTextarea = ({ className = '', maxLength = MAX_LENGTH, ...field }: AutoGrowTextareaProps) => (
  <span className="grid min-w-0 grow grid-cols-1 *:col-start-1 *:row-start-1">
    {/* An invisible copy of the text gives the height. The zero-width space makes an empty last line count. */}
    <span
      aria-hidden
      data-words={`${field.value || (field.placeholder ?? '')}\u200B`}
      style={field.style}
      className={`invisible overflow-hidden wrap-anywhere whitespace-pre-wrap before:content-[attr(data-words)] ${className}`}
    />
    <textarea {...field} maxLength={maxLength} className={`size-full resize-none ${className}`} />
  </span>
)
