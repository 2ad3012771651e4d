/*
 * Puts together the start page of the community: a banner, then either the followed artists with
 * posts about the selected one, or a sign-in button and the way to all boards. The selection lives
 * in the shared community state, which other pages set too, so `FollowedArtists` checks it against
 * the followed artists and replaces it if needed. Pulling down refetches the banners, the artists
 * and the community lists together.
 */
import { usePrefetchQuery } from '@tanstack/react-query'
import { useEffect } from 'react'

import { queryClient } from '#/backend'
import { useUserId } from '#/backend/session'
import { LogInButton } from '#/features/account/LogIn'
import { asyncBookmarkedArtistsProvider, useBookmarkedArtists } from '#/features/artists'
import { CommonBanner } from '#/features/banners'
import { useTexts } from '#/l10n'
import { setBottomNavigationIndex, usePageIsOnTop } from '#/navigation'
import { QuorviSectionHeader } from '#/ui/controls/SectionHeader'
import { FailedPart } from '#/ui/lists/FailedView'
import { PullToRefresh } from '#/ui/lists/PullToRefresh'

import { blockedUsersProvider } from '../blocked-users'
import { communityStateInfoProvider, setCurrentArtist } from '../community-state'
import { COMMUNITY_LISTS } from '../lists'
import { ArtistFaces, ArtistFacesSkeleton } from './ArtistFaces'
import { CommunityHome } from './CommunityHome'
import { GoToBoards } from './GoToBoards'

/**
 * Keys match by their beginning, so `[COMMUNITY_LISTS]` covers every query whose key starts with
 * it. The promise resolves when all three groups are done, even if a refetch fails.
 */
const refresh = () =>
  Promise.all(
    [['asyncBannerListProvider', 'community_home'], asyncBookmarkedArtistsProvider().queryKey, [COMMUNITY_LISTS]].map(
      (queryKey) => queryClient.refetchQueries({ queryKey }),
    ),
  )

/** Reading boards needs no account and no followed artist. */
const openAllBoards = () => setBottomNavigationIndex(1)

/** The first page of the community: the followed artists, and the newest posts about the selected one. */
export function CommunityHomePage() {
  // `FollowedArtists` is mounted only for a signed-in user, so its queries do not run for
  // visitors.
  const isSignedIn = useUserId() !== null
  return (
    <PullToRefresh onRefresh={refresh}>
      <div className="pb-24">
        <CommonBanner location="community_home" aspectRatio={2.62} />
        <div className="my-12 px-16">
          <QuorviSectionHeader title="My ARTISTS" />
        </div>
        {isSignedIn ? (
          <FollowedArtists />
        ) : (
          <>
            <div className="px-16">
              <LogInButton />
            </div>
            <GoToBoards onPressed={openAllBoards} />
          </>
        )}
      </div>
    </PullToRefresh>
  )
}

function FollowedArtists() {
  const t = useTexts()
  const { data: artists, isFetching, refetch } = useBookmarkedArtists()
  // The posts need the ids of blocked authors, so these are fetched together with the artists.
  usePrefetchQuery(blockedUsersProvider(useUserId()))
  const current = communityStateInfoProvider((state) => state.currentArtist)
  const isFollowed = artists?.some(({ id }) => id === current?.id)
  const first = artists?.[0]
  // While another page covers this one, that page sets the current artist.
  const isOnTop = usePageIsOnTop()
  // Selects the first artist if none is selected or the selected one is not followed. With artists
  // 7 and 9 followed and 4 selected, 7 is set; after that `isFollowed` is true and the effect does
  // nothing more.
  useEffect(() => {
    if (isOnTop && first && !isFollowed) setCurrentArtist(first)
  }, [isOnTop, first, isFollowed])

  // Tested before the empty list, because `first` is also missing while the artists are unknown.
  // Artists that are already loaded stay visible during a refetch.
  if (!artists) {
    if (isFetching) return <ArtistFacesSkeleton />
    return (
      <div className="px-16">
        <FailedPart onRetry={() => void refetch()} />
      </div>
    )
  }
  if (!first) {
    return (
      <>
        <p className="px-16 pt-24 text-center text-grey-700">{t.noBookmarkedArtists}</p>
        <GoToBoards onPressed={openAllBoards} />
      </>
    )
  }
  // Until the effect has replaced an artist who is not followed, the row appears without a
  // highlight and without posts.
  return (
    <>
      <ArtistFaces artists={artists} selected={current?.id} onSelected={setCurrentArtist} />
      {current && isFollowed && <CommunityHome artistId={current.id} />}
    </>
  )
}
