/*
 * Shows the artists that match a search, each with its request button or status. It chooses
 * between three views: a note if nothing was found, a failure with a retry if there is no data at
 * all, and otherwise the paged list, which also covers loading. Requests are not sent from here:
 * `onRequest` passes the artist up, and `submitting` comes back down to mark the rows in flight.
 */
import { useArtistSearch, type ArtistSearchScope } from '#/features/search'
import { useTexts } from '#/l10n'
import type { ArtistModel } from '#/models/artist'
import { markAppeared } from '#/navigation'
import { NothingFoundIcon } from '#/ui/icons'
import { FailedView } from '#/ui/lists/FailedView'
import { PagedList } from '#/ui/lists/PagedList'

import { ArtistLine } from './ArtistLine'
import { ArtistLineSkeleton } from './CurrentApplicationsSection'
import { PanelNote } from './PanelNote'
import { RequestAction } from './RequestAction'

interface FoundArtistsProps {
  readonly voteId: number
  readonly scope: ArtistSearchScope
  readonly query: string
  /** The artists whose requests are in flight. */
  readonly submitting: ReadonlySet<number>
  readonly onRequest: (artist: ArtistModel) => void
}

export function FoundArtists({ voteId, scope, query, submitting, onRequest }: FoundArtistsProps) {
  const t = useTexts()
  const found = useArtistSearch({ query, scope })
  // Several pages can be loaded, and an empty one does not prove that the search found nothing
  // while another page may follow. Before the first answer `data` is undefined and this is
  // skipped.
  if (found.data?.pages.every((page) => page.length === 0) && !found.hasNextPage) {
    return <PanelNote icon={NothingFoundIcon} message={`${t.noRequestResults}\n${t.tryOtherKeywords}`} />
  }
  // Only for a search without any rows. If a later page fails, the rows already loaded stay on the
  // screen in the list below.
  if (found.isError && !found.data) {
    return <FailedView message={t.searchFailed} onRetry={() => void found.refetch()} isRetrying={found.isFetching} />
  }
  return (
    <PagedList
      query={found}
      keyOf={({ id }) => id}
      skeleton={Array.from({ length: 5 }, (_, index) => (
        <ArtistLineSkeleton key={index} size="size-32" />
      ))}
      className="mt-12 min-h-0 grow"
    >
      {(artist) => (
        <div
          ref={markAppeared}
          className="mb-8 flex min-h-64 items-center rounded-12 bg-white px-12 py-8 inset-ring-1 inset-ring-grey-200"
        >
          <ArtistLine artist={artist} size={32} query={query}>
            <RequestAction
              voteId={voteId}
              artistId={artist.id}
              isSubmitting={submitting.has(artist.id)}
              onRequest={() => onRequest(artist)}
            />
          </ArtistLine>
        </div>
      )}
    </PagedList>
  )
}
