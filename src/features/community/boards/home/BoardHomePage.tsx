/*
 * Loads the boards of the artist in the route, keeps the shared current artist in step with the
 * page, and picks what to show: a skeleton, an error with a retry, a note that there are no
 * boards, or the tabs. The same header goes to the skeleton and the tabs.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect } from 'react'

import { getArtistProvider } from '#/features/artists'
import { getLocalizedTextOrDefault, useTexts } from '#/l10n'
import { useIsStillVisible, usePageIsOnTop, usePageTitle } from '#/navigation'
import { EmptyView } from '#/ui/lists/EmptyView'
import { FailedView } from '#/ui/lists/FailedView'

import { communityStateInfoProvider, setCurrentArtist } from '../../community-state'
import { boardsProvider } from '../boards'
import { ArtistHead } from './ArtistHead'
import { BoardsSkeleton } from './BoardsSkeleton'
import { BoardTabs } from './BoardTabs'

export function BoardHomePage({ artistId }: { artistId: number }) {
  const t = useTexts()
  const { data: boards, isFetching, refetch } = useQuery(boardsProvider(artistId))
  const current = communityStateInfoProvider((state) => state.currentArtist)
  const isCurrent = current?.id === artistId
  const { data: loaded } = useQuery({ ...getArtistProvider(artistId), enabled: !isCurrent })
  // Prefers the object in the shared state, then the artist joined to the first board, then the
  // one fetched separately. It is null until one of them is there.
  const artist = (isCurrent ? current : (boards?.[0]?.artist ?? loaded)) ?? null
  const name = artist ? getLocalizedTextOrDefault(artist.name) : ''
  usePageTitle(name)
  // A deep link opens this page while another artist is the current one. The editor uses the boards of the current one.
  const isOnTop = usePageIsOnTop()
  // Settles after one update: once the artist is stored, `isCurrent` holds and `artist` is the
  // same object as `current`. A page further down the stack must not write, or two pages would
  // overwrite each other's artist.
  useEffect(() => {
    if (isOnTop && artist !== current) setCurrentArtist(artist)
  }, [isOnTop, artist, current])

  const header = <ArtistHead artistId={artistId} artistName={name} isStillSeen={useIsStillVisible()} />
  // Tests the data, not the error, so boards that are already cached stay on screen when a refetch
  // fails.
  if (!boards)
    return isFetching ? (
      <BoardsSkeleton artistId={artistId} header={header} />
    ) : (
      <FailedView onRetry={() => void refetch()} />
    )
  if (boards.length === 0) return <EmptyView message={t.noBoards} />
  return <BoardTabs artistId={artistId} header={header} boards={boards} />
}
