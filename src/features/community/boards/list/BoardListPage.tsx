/*
 * Shows a searchable list of boards in which each row holds the boards of one artist. The search
 * text is state of the page and goes into the query options, and `select` regroups the loaded rows
 * before `PagedList` gets them. The query cache keeps the pages as they were loaded, because
 * `select` only shapes what this component reads.
 */
import { useInfiniteQuery, type InfiniteData } from '@tanstack/react-query'
import { useState } from 'react'

import type { Page } from '#/backend/pagination'
import { useUserId } from '#/backend/session'
import { searchBoards } from '#/features/search'
import { useLocale, useTexts } from '#/l10n'
import type { BoardModel } from '#/models/board'
import { EmptyView } from '#/ui/lists/EmptyView'
import { PagedList } from '#/ui/lists/PagedList'
import { RowsSkeleton } from '#/ui/lists/RowsSkeleton'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'
import { EnhancedSearchBox } from '#/ui/search/EnhancedSearchBox'

import { ArtistBoards } from './ArtistBoards'

type Boards = readonly BoardModel[]

const skeleton = (
  <RowsSkeleton count={6}>
    <div className="grid gap-12 border-b border-grey-200 py-16">
      <span className="flex items-center gap-8">
        <ShimmerLoading className="size-32 rounded-full" />
        <ShimmerLoading className="h-20 w-96 rounded-4" />
      </span>
      <span className="flex gap-8">
        <ShimmerLoading className="h-44 w-88 rounded-22" />
        <ShimmerLoading className="h-44 w-120 rounded-22" />
      </span>
    </div>
  </RowsSkeleton>
)

/**
 * Groups the boards by artist, in the order of each artist's first board. Skips duplicates: a new board can move others
 * to the next page.
 */
function groupBoardsByArtist({ pages, pageParams }: InfiniteData<Page<BoardModel, number>, number | null>) {
  const groups = new Map<number, BoardModel[]>()
  // A Map keeps a key at its first position but with its last value. Pages with the boards 7, 8
  // and 8, 9 give 7, 8, 9, where 8 has the data of the later page.
  for (const board of new Map(pages.flatMap(({ rows }) => rows).map((one) => [one.boardId, one])).values()) {
    // A group is created together with its first board, so it is never empty. `boards[0]!` in
    // `keyOf` relies on that.
    groups.set(board.artistId, [...(groups.get(board.artistId) ?? []), board])
  }
  // Puts all groups into one page, since the boards of an artist can be spread over several pages.
  // Grouping page by page could give two rows the same key.
  return { pageParams, pages: [[...groups.values()] as readonly Boards[]] }
}

export function BoardListPage() {
  const t = useTexts()
  const [query, setQuery] = useState('')
  const found = useInfiniteQuery({ ...searchBoards(query, useUserId(), useLocale()), select: groupBoardsByArtist })
  return (
    <div className="flex h-full flex-col">
      <div className="shrink-0 px-16 pt-16">
        <EnhancedSearchBox hintText={t.searchArtistBoard} onSearchChanged={setQuery} className="rounded-24" />
      </div>
      <div className="min-h-0 grow">
        <PagedList
          key={query}
          query={found}
          keyOf={(boards) => boards[0]!.artistId}
          empty={<EmptyView isSearch={query !== ''} />}
          skeleton={skeleton}
        >
          {(boards) => <ArtistBoards boards={boards} query={query} />}
        </PagedList>
      </div>
    </div>
  )
}
