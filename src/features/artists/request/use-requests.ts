/*
 * Sends the requests of a dialog, and tracks the artists in flight and a notice about the latest
 * outcome. `submit` adds the artist's id, awaits `requestArtist`, removes the id and sets the
 * notice, which an effect clears again.
 */
import { useEffect, useState } from 'react'

import { serverNow } from '#/backend/server-clock'
import { currentUserId } from '#/backend/session'
import type { DateTime } from '#/core/date-time'
import { showRequireLoginDialog } from '#/features/account'
import { texts } from '#/l10n'
import type { ArtistModel } from '#/models/artist'

import { requestArtist, type RequestOutcome } from './request-artist'

interface Notice {
  readonly text: string
  readonly isGood: boolean
}

/** In milliseconds. */
const NOTICE_DURATION = 3_000

function noticeOf(outcome: RequestOutcome, stopAt: DateTime | null): Notice | undefined {
  const t = texts()
  if (outcome === 'requested') return { text: t.requestSent, isGood: true }
  if (outcome === 'alreadyRequested') return { text: t.artistAlreadyRequested, isGood: false }
  // For 'limited' a dialog has already told the user, so there is no notice.
  if (outcome !== 'failed') return undefined
  // The server does not always say that the vote is over.
  const isOver = stopAt !== null && stopAt.micros <= serverNow().micros
  return { text: isOver ? t.voteClosed : t.errorOccurred, isGood: false }
}

/** The requests of one dialog. They run concurrently, and `notice` shows the latest outcome for a moment. */
export function useRequests({ voteId, stopAt }: { voteId: number; stopAt: DateTime | null }, onRequested: () => void) {
  const [submitting, setSubmitting] = useState<ReadonlySet<number>>(new Set())
  const [notice, setNotice] = useState<Notice>()

  useEffect(() => {
    if (!notice) return
    const timer = setTimeout(() => setNotice(undefined), NOTICE_DURATION)
    // Without this, the timer of an earlier notice could remove a later one too soon.
    return () => clearTimeout(timer)
  }, [notice])

  async function submit({ id }: ArtistModel) {
    if (currentUserId() === null) return showRequireLoginDialog()
    setSubmitting((before) => new Set(before).add(id))
    setNotice(undefined)
    const outcome = await requestArtist(voteId, id)
    // Starts from the latest state, because requests can overlap: if 3 and 5 are in flight and 3
    // ends, 5 must stay in the set.
    setSubmitting((before) => new Set([...before].filter((other) => other !== id)))
    setNotice(noticeOf(outcome, stopAt))
    if (outcome === 'requested') onRequested()
  }

  return { submitting, notice, submit }
}
