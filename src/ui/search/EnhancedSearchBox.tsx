import { useEffect, useImperativeHandle, useRef, useState, type Ref } from 'react'

import { useTexts } from '#/l10n'

import { LineInput } from '../controls/LineInput'
import { CancelFillIcon, SearchIcon } from '../icons'
import { searchDebounce } from './search-debounce'

export interface SearchBoxHandle {
  readonly focus: () => void
  readonly blur: () => void
  /** Changes the text as if the user had typed it. */
  readonly setText: (text: string) => void
}

interface EnhancedSearchBoxProps {
  readonly hintText: string
  readonly onSearchChanged: (query: string) => void
  /** In milliseconds after the last keystroke. */
  readonly debounceDuration?: number
  readonly initialText?: string
  /** Classes for position, corners and text style. */
  readonly className?: string
  readonly ref?: Ref<SearchBoxHandle>
}

/** The search field of all pages. Calls `onSearchChanged` when the user pauses typing, submits or clears the text. */
export function EnhancedSearchBox({
  hintText,
  onSearchChanged,
  debounceDuration = 300,
  initialText = '',
  className = 'rounded-14',
  ref,
}: EnhancedSearchBoxProps) {
  const t = useTexts()
  const input = useRef<HTMLInputElement>(null)
  const [search] = useState(searchDebounce)
  useEffect(() => search.listen(onSearchChanged), [search, onSearchChanged])
  useEffect(() => search.cancel, [search])

  const [text, setText] = useState(initialText)
  const change = (next: string) => {
    setText(next)
    search.change(next, debounceDuration)
  }
  const clear = () => {
    setText('')
    search.clear()
    input.current?.focus()
  }
  useImperativeHandle(ref, () => ({
    focus: () => input.current?.focus(),
    blur: () => input.current?.blur(),
    setText: change,
  }))

  const button = 'grid size-48 shrink-0 place-items-center text-accessible-primary'
  return (
    <form
      role="search"
      onSubmit={(event) => {
        event.preventDefault()
        search.submit()
        input.current?.blur()
      }}
      className={`flex min-h-48 items-center bg-white inset-ring-1 inset-ring-grey-500 focus-within:inset-ring-accessible-primary ${className}`}
    >
      <button type="submit" aria-label={t.search} disabled={text === ''} className={`${button} disabled:text-grey-600`}>
        <SearchIcon className="size-20" />
      </button>
      <LineInput
        ref={input}
        type="text"
        enterKeyHint="search"
        autoComplete="off"
        // No name is longer, and the URL of the request contains the query several times.
        maxLength={100}
        aria-label={hintText}
        placeholder={hintText}
        value={text}
        onChange={(event) => change(event.target.value)}
        className="grow self-stretch py-8"
      />
      <button
        type="button"
        aria-label={t.clear}
        disabled={text === ''}
        onClick={clear}
        className={`${button} disabled:text-grey-200`}
      >
        <CancelFillIcon className="size-20" />
      </button>
    </form>
  )
}
