/*
 * Lists the bookmarked celebrities in a bottom sheet and closes it with the tapped one, which
 * becomes the result for the caller of `show`. What appears follows from the query alone: a
 * skeleton during the first load, a retry after a failure, a message for an empty list, or the
 * rows.
 */
import { useQuery } from '@tanstack/react-query'

import { useUserId } from '#/backend/session'
import { useTexts } from '#/l10n'
import type { CelebModel } from '#/models/pic'
import { useOverlay } from '#/navigation'
import { BottomSheet } from '#/ui/dialogs/BottomSheet'
import { ScrapFillIcon } from '#/ui/icons'
import { EmptyView } from '#/ui/lists/EmptyView'
import { FailedPart } from '#/ui/lists/FailedView'
import { RowsSkeleton } from '#/ui/lists/RowsSkeleton'
import { ProfileImageContainer } from '#/ui/pictures/ProfileImageContainer'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

import { asyncMyCelebListProvider } from './celebs'

export function CelebSheet({ shownId }: { shownId: number }) {
  const t = useTexts()
  const userId = useUserId()
  // The type is that of the result, so it has to match the second type argument of `celebSheet`.
  const { close } = useOverlay<CelebModel>()
  // Rows that have loaded once stay visible during a refetch, because the skeleton and the failure
  // both require that there is no data. A signed-out user gets an empty list instead of an error,
  // which is how the request to sign in is reached.
  const { data: celebs, isFetching, refetch } = useQuery(asyncMyCelebListProvider(userId))
  return (
    <BottomSheet title={t.chooseCeleb}>
      <p className="mb-16 text-center text-grey-700">{t.chooseCelebHint}</p>
      {!celebs && isFetching && (
        <RowsSkeleton count={3} className="grid gap-8">
          <ShimmerLoading className="h-72 rounded-20" />
        </RowsSkeleton>
      )}
      {!celebs && !isFetching && <FailedPart onRetry={() => void refetch()} />}
      {celebs?.length === 0 && <EmptyView message={userId === null ? t.pleaseSignIn : t.noBookmarkedArtists} />}
      <ul className="grid gap-8">
        {celebs
          ?.filter(({ id }) => id !== shownId)
          .map((celeb) => (
            <li key={celeb.id}>
              <CelebListItem celeb={celeb} onChoose={() => close(celeb)} />
            </li>
          ))}
      </ul>
    </BottomSheet>
  )
}

/**
 * Knows nothing about the sheet. The parent binds the celebrity into `onChoose`.
 */
const CelebListItem = ({ celeb, onChoose }: { celeb: CelebModel; onChoose: () => void }) => (
  <button
    type="button"
    onClick={onChoose}
    className="press flex min-h-72 w-full items-center gap-12 rounded-20 px-12 py-8 text-left inset-ring-1 inset-ring-grey-200"
  >
    <ProfileImageContainer avatarUrl={celeb.thumbnail} width={52} height={52} borderRadius={26} />
    <span className="min-w-0 grow text-16 font-bold">{celeb.nameKo}</span>
    <ScrapFillIcon aria-hidden className="size-20 shrink-0 text-primary" />
  </button>
)
