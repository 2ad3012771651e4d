/*
 * Shows the title of a vote, an optional refresh button and the countdown. It leaves the choice of
 * time and the refresh itself to the card around it. Without a time there is no countdown.
 */
import type { DateTime } from '#/core/date-time'
import { useTexts } from '#/l10n'
import { ResetIcon } from '#/ui/icons'

import { CountdownTimer } from '../../countdown/CountdownTimer'
import type { VoteState } from '../../vote-state'

interface VoteCardInfoHeaderProps {
  readonly title: string
  /** The start of an upcoming vote, the end of any other. */
  readonly time: DateTime | null
  readonly status: VoteState
  /** Only for running votes. */
  readonly onRefresh?: (() => void) | undefined
}

export function VoteCardInfoHeader({ title, time, status, onRefresh }: VoteCardInfoHeaderProps) {
  const t = useTexts()
  // The title is a button without a handler: its click bubbles up to the card, which opens the
  // vote, so this also works with the keyboard. The side padding exists only along with the
  // refresh button and keeps a long title from running under it.
  return (
    <header className="flex flex-col items-center">
      <div
        className={`relative mb-8 grid min-h-48 w-full place-items-center ${onRefresh ? 'px-48 captured:px-0' : ''}`}
      >
        <h3>
          <button type="button" className="line-clamp-4 text-center text-16 font-semibold">
            {title}
          </button>
        </h3>
        {onRefresh && (
          <button
            type="button"
            aria-label={t.refresh}
            onClick={(event) => {
              // Otherwise the same tap would also open the vote.
              event.stopPropagation()
              onRefresh()
            }}
            className="press absolute -right-14 grid captured:hidden size-48 place-items-center text-grey-600"
          >
            <ResetIcon className="size-20" />
          </button>
        )}
      </div>
      {time && <CountdownTimer endTime={time} status={status} />}
    </header>
  )
}
