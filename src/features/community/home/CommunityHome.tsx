import { useQuery } from '@tanstack/react-query'

import { useUserId } from '#/backend/session'
import { useTexts } from '#/l10n'
import { boardHomePage, pushCommunityPage } from '#/navigation'
import { FailedPart } from '#/ui/lists/FailedView'
import { MediumPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'

import { boardsProvider } from '../boards/boards'
import { PostListItem } from '../posts/PostListItem'
import { postsByArtistProvider } from '../posts/posts'

/** What was written last about an artist, and the way to all of it. */
export function CommunityHome({ artistId }: { artistId: number }) {
  const t = useTexts()
  const { data: posts, isFetching, refetch } = useQuery(postsByArtistProvider(artistId, 3, useUserId()))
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
      {!posts && (
        <div className="grid h-160 place-items-center">
          {isFetching ? <MediumPulseLoadingIndicator /> : <FailedPart onRetry={() => void refetch()} />}
        </div>
      )}
      <div className="mt-30 text-center">
        <button
          type="button"
          onClick={() => pushCommunityPage(boardHomePage({ artistId }))}
          className="press min-h-44 rounded-20 border border-primary bg-white px-24 typo-body14B text-accessible-primary"
        >
          {t.goToBoard}
        </button>
      </div>
    </section>
  )
}
