import { useEffect, useRef, useState } from 'react'

import { useTexts } from '#/l10n'
import { LongText } from '#/ui/rich-text/LongText'

/** Shows two lines of a text. A tap expands a longer one. */
export function ExpandableText({ text, className = '' }: { text: string; className?: string }) {
  const t = useTexts()
  const lines = useRef<HTMLSpanElement>(null)
  const [isCut, setCut] = useState(false)
  const [isExpanded, setExpanded] = useState(false)

  useEffect(() => {
    const element = lines.current
    if (!element || isExpanded) return
    const observer = new ResizeObserver(() => setCut(element.scrollHeight > element.clientHeight))
    observer.observe(element)
    return () => observer.disconnect()
  }, [text, isExpanded])

  const toggle = (event: React.MouseEvent) => {
    event.stopPropagation()
    setExpanded(!isExpanded)
  }
  return (
    // In some lists a button covers the whole row. `relative` puts a truncated text above it, where it can be tapped.
    <span
      onClick={isCut ? toggle : undefined}
      className={`flex items-end gap-8 text-14 font-medium ${isCut ? 'relative' : ''} ${className}`}
    >
      <span ref={lines} className={`min-w-0 grow wrap-anywhere ${isExpanded ? '' : 'line-clamp-2'}`}>
        <LongText text={text} />
      </span>
      {isCut && !isExpanded && (
        <button type="button" onClick={toggle} className="tap-44 shrink-0 text-grey-600">
          {t.more}
        </button>
      )}
    </span>
  )
}
