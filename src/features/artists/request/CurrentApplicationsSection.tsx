/*
 * Lists the artists requested for a vote, each with a badge that sums up its requests. One query
 * drives the whole panel: placeholders until the first answer, then the rows, a note if there are
 * none, or a retry on failure. The placeholder row is exported because the search results use it
 * too.
 */
import { useQuery } from '@tanstack/react-query'

import { useTexts } from '#/l10n'
import { NothingYetIcon, TrophyIcon } from '#/ui/icons'
import { FailedPart } from '#/ui/lists/FailedView'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

import { ArtistLine } from './ArtistLine'
import { PanelNote } from './PanelNote'
import { StatusChip } from './StatusChip'
import { currentApplicationsProvider, type ArtistApplication } from './vote-requests'

/**
 * Sums up all requests for one artist. Only a unanimous result gets its own chip: 3 approved of 3
 * show as approved, while 2 approved and 1 rejected give the open chip with the total, 3.
 */
function StatusBadge({ pending, approved, rejected }: ArtistApplication) {
  const t = useTexts()
  const total = pending + approved + rejected
  // The check for more than zero matters if all counts are 0: the total would equal `approved`,
  // and an artist without requests would show as approved.
  if (approved > 0 && approved === total) return <StatusChip tint="good">{t.approved}</StatusChip>
  if (rejected > 0 && rejected === total) return <StatusChip tint="bad">{t.rejected}</StatusChip>
  return (
    <StatusChip tint="open">
      {t.pending} {total}
    </StatusChip>
  )
}

/**
 * `size` is a whole class name such as `size-64`, not a number, because Tailwind only generates
 * classes that it finds complete in the source.
 */
export const ArtistLineSkeleton = ({ size }: { size: string }) => (
  <div className="flex items-center gap-12 py-10">
    <ShimmerLoading className={`shrink-0 rounded-full ${size}`} />
    <span className="grid gap-8">
      <ShimmerLoading className="h-12 w-96 rounded-6" />
      <ShimmerLoading className="h-10 w-56 rounded-6" />
    </span>
  </div>
)

/** The artists whom all users have requested for this vote. */
export function CurrentApplicationsSection({ voteId }: { voteId: number }) {
  const t = useTexts()
  // After a failed refetch `data` still holds the last list, so the rows stay below the failure
  // notice. The notice disappears while a retry is running.
  const { data: applications, isPending, isError, isFetching, refetch } = useQuery(currentApplicationsProvider(voteId))
  return (
    <section className="mx-16 mt-12 mb-16 flex min-h-[10lh] grow flex-col rounded-16 bg-primary/5">
      <h3 className="flex min-h-44 shrink-0 items-center gap-6 px-12 font-bold">
        {isPending ? (
          <ShimmerLoading className="h-16 w-96 rounded-8" />
        ) : (
          <>
            <TrophyIcon aria-hidden className="size-16 text-primary" />
            {t.requestStatus}
          </>
        )}
      </h3>
      <div aria-busy={isPending} className="flex min-h-0 grow flex-col overflow-y-auto px-12">
        {isPending && Array.from({ length: 5 }, (_, index) => <ArtistLineSkeleton key={index} size="size-64" />)}
        {isError && !isFetching && <FailedPart onRetry={() => void refetch()} />}
        {applications?.length === 0 && <PanelNote icon={NothingYetIcon} message={t.noRequestsYet} />}
        <ul className="divide-y divide-primary/10">
          {applications?.map((application) => (
            <li key={application.artist.id} className="py-10">
              <ArtistLine artist={application.artist} size={64}>
                <StatusBadge {...application} />
              </ArtistLine>
            </li>
          ))}
        </ul>
      </div>
    </section>
  )
}
