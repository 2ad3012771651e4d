/*
 * Renders the result of a post query as a list that can be pulled down to refresh. Posts that are
 * already loaded stay visible during a refetch and after a failed one, with the retry part below
 * them. The skeleton appears only while there are no posts yet and a request is running. An empty
 * array is a successful answer and shows the invitation, whereas `undefined` means that nothing
 * has been loaded.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import type { ReactNode } from 'react'

import { useTexts } from '#/l10n'
import type { PostModel } from '#/models/post'
import { useOnReturn } from '#/navigation'
import { QuorviActionButton } from '#/ui/controls/ActionButton'
import { FailedPart } from '#/ui/lists/FailedView'
import { PullToRefresh } from '#/ui/lists/PullToRefresh'

import { PostListItem } from './PostListItem'
import { PostsSkeleton } from './PostsSkeleton'
import { writePost } from './write-post'

interface PostListProps {
  readonly query: UseQueryResult<readonly PostModel[]>
  /** Shown above the posts, and scrolls with them. */
  readonly header: ReactNode
}

/** The newest posts of an artist or a board. If there are none, it invites the user to write one. */
export function PostList({ query, header }: PostListProps) {
  const t = useTexts()
  const { data: posts, isFetching, isError, refetch } = query
  // Counts, new posts and deletions may have changed while another page was open.
  useOnReturn(() => void refetch())
  return (
    <PullToRefresh onRefresh={refetch}>
      <div className="px-16 pb-safe-24">
        {header}
        {posts?.map((post) => (
          <PostListItem key={post.postId} post={post} />
        ))}
        {posts?.length === 0 && (
          <div className="flex flex-col items-center gap-54 pt-80 text-center">
            <p className="typo-caption12B text-grey-700">{t.pleaseCreatePost}</p>
            <QuorviActionButton variant="secondary" label={t.createPost} onPressed={() => void writePost()} />
          </div>
        )}
        {!posts && isFetching && <PostsSkeleton />}
        {isError && !isFetching && (
          <div className="pt-16">
            <FailedPart onRetry={() => void refetch()} />
          </div>
        )}
      </div>
    </PullToRefresh>
  )
}
