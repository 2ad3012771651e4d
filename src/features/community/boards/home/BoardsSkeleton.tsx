/*
 * Draws the outline of the tabs and posts around the real header, and uses the wait to request the
 * first posts in parallel with the boards.
 */
import { usePrefetchQuery } from '@tanstack/react-query'
import type { ReactNode } from 'react'

import { useUserId } from '#/backend/session'
import { ShimmerLoading, ShimmerOutline } from '#/ui/pictures/ShimmerLoading'

import { communityStateInfoProvider } from '../../community-state'
import { postsByArtistProvider, postsByBoardProvider } from '../../posts/posts'
import { PostsSkeleton } from '../../posts/PostsSkeleton'

/** Shown while the boards of an artist are loading. Prefetches the posts of the tab that will be selected. */
export function BoardsSkeleton({ artistId, header }: { artistId: number; header: ReactNode }) {
  const userId = useUserId()
  // The same shared board from which `BoardTabs` takes its starting tab. One of another artist is
  // ignored here too, in favour of all posts.
  const board = communityStateInfoProvider.getState().currentBoard
  // The arguments have to match those in `BoardTabs`, including the 10. Otherwise the list might
  // not find the prefetched posts and would request them again.
  usePrefetchQuery(
    board?.artistId === artistId
      ? postsByBoardProvider(board.boardId, 10, userId)
      : postsByArtistProvider(artistId, 10, userId),
  )
  return (
    <div className="flex h-full flex-col">
      <ShimmerOutline className="flex h-49 shrink-0 items-center gap-24 border-b border-grey-200 px-16">
        {['w-32', 'w-72', 'w-96'].map((width) => (
          <ShimmerLoading key={width} className={`h-18 rounded-4 ${width}`} />
        ))}
      </ShimmerOutline>
      <div className="shrink-0 px-16">{header}</div>
      <div className="min-h-0 grow">
        <PostsSkeleton className="px-16" />
      </div>
    </div>
  )
}
