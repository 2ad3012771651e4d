import type { ComponentProps } from 'react'

/** A text of one line. Its hint takes as many as it needs, which no field would give it. */
export const LineInput = ({ className = '', ...input }: ComponentProps<'input'>) => (
  // A tap beside the letters is meant for the field, too.
  <label className={`grid min-w-0 cursor-text items-center *:col-start-1 *:row-start-1 ${className}`}>
    {!input.value && (
      <span aria-hidden className="font-normal text-grey-600">
        {input.placeholder}
      </span>
    )}
    <input
      {...input}
      className="size-full min-w-0 bg-transparent text-ellipsis caret-accessible-primary outline-none placeholder:text-transparent"
    />
  </label>
)
