/*
 * Builds the list of tabs and holds which one is selected, while `TabPager` does the scrolling and
 * mounting. The selection starts from the shared current board, and later changes are written back
 * to it while the page is on top.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect, useState, type ReactNode } from 'react'

import { useUserId } from '#/backend/session'
import { isLoggedIn, showRequireLoginDialog } from '#/features/account'
import { getLocaleTextFromJson, useTexts } from '#/l10n'
import type { BoardModel } from '#/models/board'
import { usePageIsOnTop } from '#/navigation'
import { AddIcon } from '#/ui/icons'

import { communityStateInfoProvider, setCurrentBoard } from '../../community-state'
import { PostList } from '../../posts/PostList'
import { postsByArtistProvider, postsByBoardProvider } from '../../posts/posts'
import { BoardRequest } from '../request/BoardRequest'
import { TabPager, type PagerTab } from './TabPager'

/**
 * These share one id space with the board ids, since `selected` holds either kind.
 */
const [ALL, REQUEST] = ['all', 'request']

/** Only signed-in users can request a board. */
function mayOpen(id: string): boolean {
  const isOpen = id !== REQUEST || isLoggedIn()
  if (!isOpen) void showRequireLoginDialog()
  return isOpen
}

interface BoardTabsProps {
  readonly artistId: number
  /** Shown above the posts of every board. */
  readonly header: ReactNode
  readonly boards: readonly BoardModel[]
}

/**
 * Tabs with all posts of an artist, the posts of each board, and the form that requests a new board. A user who has
 * created one of the boards cannot request another.
 */
export function BoardTabs({ artistId, header, boards }: BoardTabsProps) {
  const t = useTexts()
  const userId = useUserId()
  const boardOf = (id: string | undefined) => boards.find(({ boardId }) => boardId === id)
  // Read once, without a subscription: the shared board only sets the starting tab. If it belongs
  // to another artist, it is not among `boards` and the tab with all posts is selected.
  const [selected, select] = useState(
    () => boardOf(communityStateInfoProvider.getState().currentBoard?.boardId)?.boardId ?? ALL,
  )
  // Null on the tabs "all" and "request", which clears the shared current board.
  const board = boardOf(selected) ?? null
  const isOnTop = usePageIsOnTop()
  useEffect(() => {
    if (isOnTop) setCurrentBoard(board)
  }, [isOnTop, board])

  // Without the null check, a board whose `creatorId` is null would count as a signed-out user's
  // own, and the request tab would be missing.
  const hasOwnBoard = userId !== null && boards.some(({ creatorId }) => creatorId === userId)
  const tabs: readonly PagerTab[] = [
    { id: ALL, label: t.all, page: <ArtistPosts artistId={artistId} header={header} /> },
    ...boards.map(({ boardId, name }) => ({
      id: boardId,
      label: <span className="max-w-[60vw] truncate">{getLocaleTextFromJson(name)}</span>,
      page: <BoardPosts boardId={boardId} header={header} />,
    })),
    ...(hasOwnBoard ? [] : [{ id: REQUEST, label: <RequestLabel />, page: <BoardRequest artistId={artistId} /> }]),
  ]
  return <TabPager tabs={tabs} selected={selected} onSelected={select} mayOpen={mayOpen} />
}

/**
 * The query is inside the page component, not in `BoardTabs`, so the posts of a tab are requested
 * only when `TabPager` mounts its page.
 */
const ArtistPosts = ({ artistId, header }: { artistId: number; header: ReactNode }) => (
  <PostList query={useQuery(postsByArtistProvider(artistId, 10, useUserId()))} header={header} />
)

const BoardPosts = ({ boardId, header }: { boardId: string; header: ReactNode }) => (
  <PostList query={useQuery(postsByBoardProvider(boardId, 10, useUserId()))} header={header} />
)

const RequestLabel = () => (
  <span className="flex items-center gap-4 text-12 font-bold text-grey-700">
    {useTexts().openRequests}
    <AddIcon aria-hidden className="size-16" />
  </span>
)
