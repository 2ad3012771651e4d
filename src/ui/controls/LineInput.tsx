import type { ComponentProps } from 'react'

/** A single-line input whose placeholder may wrap, which native placeholders cannot. */
export const LineInput = ({ className = '', ...input }: ComponentProps<'input'>) => (
  // A `label`, so that a tap on the padding focuses the input too.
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
