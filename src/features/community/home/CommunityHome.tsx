/*
 * Shows up to three posts about one artist, or a hint, a skeleton or a retry button in their
 * place, always followed by the button to the boards.
 */
import { useQuery } from '@tanstack/react-query'

import { useUserId } from '#/backend/session'
import { useTexts } from '#/l10n'
import { boardHomePage, pushCommunityPage, useOnReturn } from '#/navigation'
import { FailedPart } from '#/ui/lists/FailedView'

import { boardsProvider } from '../boards/boards'
import { PostListItem } from '../posts/PostListItem'
import { postsByArtistProvider } from '../posts/posts'
import { PostsSkeleton } from '../posts/PostsSkeleton'
import { GoToBoards } from './GoToBoards'

/** The newest posts about an artist, and a button that opens the artist's boards. */
export function CommunityHome({ artistId }: { artistId: number }) {
  const t = useTexts()
  const { data: posts, isFetching, refetch } = useQuery(postsByArtistProvider(artistId, 3, useUserId()))
  // Refetches when the user comes back to this page, as posts may have changed on the pages above
  // it.
  useOnReturn(() => void refetch())
  // False while the posts are still loading, since `undefined` is not 0. The boards are thus
  // requested only for an artist known to have no posts, to choose between the two hints.
  const hasNone = posts?.length === 0
  const { data: boards } = useQuery({ ...boardsProvider(artistId), enabled: hasNone })
  return (
    <section className="mt-19 px-16">
      {posts?.map((post) => (
        <PostListItem key={post.postId} post={post} />
      ))}
      {hasNone && (
        <p className="grid h-160 place-items-center text-center typo-caption12B text-grey-700">
          {boards?.length === 0 ? t.noBoards : t.pleaseCreatePost}
        </p>
      )}
      {!posts && isFetching && <PostsSkeleton count={3} />}
      {!posts && !isFetching && <FailedPart onRetry={() => void refetch()} />}
      <GoToBoards onPressed={() => pushCommunityPage(boardHomePage({ artistId }))} />
    </section>
  )
}
