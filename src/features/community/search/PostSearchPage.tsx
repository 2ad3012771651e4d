/*
 * Keeps the text last reported by the search box in `query` and shows one of three views for it:
 * the history for an empty text, a notice with the history for a text that `isSearchableQuery`
 * refuses, and otherwise a paged list of posts. Typed text and terms chosen from the history both
 * pass through `search`, so both reach the stored history.
 */
import { useInfiniteQuery } from '@tanstack/react-query'
import { useRef, useState, type ReactNode } from 'react'

import { useUserId } from '#/backend/session'
import { isSearchableQuery } from '#/core/text-search'
import { useTexts } from '#/l10n'
import { PagedList } from '#/ui/lists/PagedList'
import { EnhancedSearchBox, type SearchBoxHandle } from '#/ui/search/EnhancedSearchBox'

import { PostListItem } from '../posts/PostListItem'
import { PostsSkeleton } from '../posts/PostsSkeleton'
import { searchPostsByTitle } from './post-search'
import { useSearchHistory } from './search-history'
import { SearchHistory } from './SearchHistory'

/** Searches posts by their title, and stores the last searches. */
export function PostSearchPage() {
  const t = useTexts()
  const box = useRef<SearchBoxHandle>(null)
  const [query, setQuery] = useState('')
  const { terms, add, remove } = useSearchHistory()

  // An empty text is passed on too: `add` stores nothing for it, but ends the current run of
  // typing.
  function search(text: string) {
    setQuery(text)
    add(text)
  }
  function searchAgain(term: string) {
    // Puts the term into the box and then searches directly, so the results do not have to wait
    // for the debounce of 500 ms.
    box.current?.setText(term)
    search(term)
  }

  const history = <SearchHistory terms={terms} onChosen={searchAgain} onRemoved={remove} />
  const nothing = (
    <div>
      <p className="px-16 pt-40 text-center text-grey-700">{t.noSearchResults}</p>
      {history}
    </div>
  )
  return (
    <div className="flex h-full flex-col">
      <div className="shrink-0 px-16">
        <EnhancedSearchBox
          ref={box}
          hintText={t.enterTitle}
          debounceDuration={500}
          onSearchChanged={search}
          className="rounded-24"
        />
      </div>
      <div className="min-h-0 grow overflow-y-auto">
        {query === '' && history}
        {query !== '' && !isSearchableQuery(query) && nothing}
        {isSearchableQuery(query) && <FoundPosts key={query} text={query.trim()} nothing={nothing} />}
      </div>
    </div>
  )
}

/**
 * Keyed by the untrimmed query, so each new query mounts a fresh list. The search itself uses the
 * trimmed text.
 */
function FoundPosts({ text, nothing }: { text: string; nothing: ReactNode }) {
  const t = useTexts()
  const found = useInfiniteQuery(searchPostsByTitle(text, useUserId()))
  // Left out when the first load fails or the first page is empty, as there are no results to
  // head.
  const label = (
    <h2 className="mx-auto my-24 grid min-h-32 w-fit min-w-200 place-items-center rounded-16 bg-primary px-16 py-4 text-14 font-bold text-on-primary">
      {t.searchResults}
    </h2>
  )
  return (
    <PagedList
      query={found}
      keyOf={({ postId }) => postId}
      // Also shown while loading: if it appeared above the rows later, it would be scrolled out of view.
      header={found.isLoadingError || found.data?.pages[0]?.length === 0 ? undefined : label}
      empty={nothing}
      skeleton={<PostsSkeleton className="px-16" />}
    >
      {(post) => (
        <div className="px-16">
          <PostListItem post={post} />
        </div>
      )}
    </PagedList>
  )
}
