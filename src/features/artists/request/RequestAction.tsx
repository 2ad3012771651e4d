/*
 * Decides what stands at the end of a found artist's row. It reads the candidates of the vote and
 * the user's own requests, and the first match wins: loading, candidate, own request, and last the
 * button. Both queries are keyed by the vote and not by the artist, so the rows look up their
 * artist in shared results instead of each sending requests.
 */
import { useQuery } from '@tanstack/react-query'

import { useUserId } from '#/backend/session'
import { useTexts } from '#/l10n'
import { PlusIcon, SuccessIcon, TimeIcon } from '#/ui/icons'
import { SmallPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'

import { StatusChip, tints } from './StatusChip'
import { candidatesProvider, ownRequestsProvider } from './vote-requests'

interface RequestEndProps {
  readonly voteId: number
  readonly artistId: number
  /**
   * Disables the button, so a second tap cannot send the same request again while the first is in
   * flight.
   */
  readonly isSubmitting: boolean
  readonly onRequest: () => void
}

/**
 * Shared by the loading and the candidate mark, so the row keeps its layout when one replaces the
 * other.
 */
const box = 'grid size-44 shrink-0 place-items-center rounded-12'

/** The request button, or why the user cannot request the artist: a candidate already, or requested before. */
export function RequestAction({ voteId, artistId, isSubmitting, onRequest }: RequestEndProps) {
  const t = useTexts()
  const candidates = useQuery(candidatesProvider(voteId))
  const requests = useQuery(ownRequestsProvider(voteId, useUserId()))

  // Waits for both answers, since a button shown too early could offer an artist who takes part or
  // was requested before.
  if (candidates.isPending || requests.isPending)
    return (
      <span role="status" aria-label={t.loading} className={`bg-grey-100 ${box}`}>
        <SmallPulseLoadingIndicator />
      </span>
    )
  // Comes before the user's own requests: an artist who was requested, approved and added to the
  // vote shows as a candidate, not as approved.
  if (candidates.data?.has(artistId))
    return (
      <span role="img" aria-label={t.takesPart} className={`${tints.good} ${box}`}>
        <SuccessIcon className="size-24" />
      </span>
    )
  // Undefined if the user has not requested this artist. No case matches then, and the button
  // below is returned.
  switch (requests.data?.get(artistId)) {
    case 'pending':
      return (
        <StatusChip tint="open">
          <TimeIcon aria-hidden /> {t.pending}
        </StatusChip>
      )
    case 'approved':
      return (
        <StatusChip tint="good">
          <SuccessIcon aria-hidden /> {t.approved}
        </StatusChip>
      )
    case 'rejected':
      return <StatusChip tint="quiet">{t.rejected}</StatusChip>
    case 'in-progress':
      return <StatusChip tint="quiet">{t.inProgress}</StatusChip>
    case 'cancelled':
      return <StatusChip tint="quiet">{t.cancelled}</StatusChip>
  }
  return (
    <button
      type="button"
      disabled={isSubmitting}
      aria-busy={isSubmitting}
      onClick={onRequest}
      className="press flex min-h-48 min-w-100 shrink-0 items-center justify-center gap-4 rounded-12 bg-linear-to-r from-primary to-primary/80 px-12 font-semibold text-on-primary"
    >
      {isSubmitting ? (
        <SmallPulseLoadingIndicator />
      ) : (
        <>
          <PlusIcon aria-hidden className="size-16" /> {t.submit}
        </>
      )}
    </button>
  )
}
