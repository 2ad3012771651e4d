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

const SHOWN_FOR = 3_000

function noticeOf(outcome: RequestOutcome, stopAt: DateTime | null): Notice | undefined {
  const t = texts()
  if (outcome === 'requested') return { text: t.requestSent, isGood: true }
  if (outcome === 'alreadyRequested') return { text: t.artistAlreadyRequested, isGood: false }
  if (outcome !== 'failed') return undefined
  // The server refuses without a reason that it always gives.
  const isOver = stopAt !== null && stopAt.micros <= serverNow().micros
  return { text: isOver ? t.voteClosed : t.errorOccurred, isGood: false }
}

/** Sends the requests of one dialog, each artist's on its own, and says for a moment what became of the last one. */
export function useRequests({ voteId, stopAt }: { voteId: number; stopAt: DateTime | null }, onRequested: () => void) {
  const [submitting, setSubmitting] = useState<ReadonlySet<number>>(new Set())
  const [notice, setNotice] = useState<Notice>()

  useEffect(() => {
    if (!notice) return
    const timer = setTimeout(() => setNotice(undefined), SHOWN_FOR)
    return () => clearTimeout(timer)
  }, [notice])

  async function submit({ id }: ArtistModel) {
    if (currentUserId() === null) return showRequireLoginDialog()
    setSubmitting((before) => new Set(before).add(id))
    setNotice(undefined)
    const outcome = await requestArtist(voteId, id)
    setSubmitting((before) => new Set([...before].filter((other) => other !== id)))
    setNotice(noticeOf(outcome, stopAt))
    if (outcome === 'requested') onRequested()
  }

  return { submitting, notice, submit }
}
