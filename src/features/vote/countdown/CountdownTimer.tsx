import { useEffect, useState } from 'react'

import { serverNow } from '#/backend/server-clock'
import type { DateTime } from '#/core/date-time'
import { useTexts } from '#/l10n'
import { usePageIsOnTop, useOnReturn } from '#/navigation'

import type { VoteState } from '../vote-state'
import { countDown } from './count-down'
import { everySecond } from './every-second'

interface CountdownTimerProps {
  /** The start of an upcoming vote, the end of any other. */
  readonly endTime: DateTime
  readonly status: VoteState
}

/** Counts down to the start or end of a vote, in a warmer colour the closer it is. */
export const CountdownTimer = (props: CountdownTimerProps) => <Countdown key={props.endTime.micros} {...props} />

function Countdown({ endTime, status }: CountdownTimerProps) {
  const t = useTexts()
  const [time, setTime] = useState(serverNow)
  const isOnTop = usePageIsOnTop()
  const isOver = time.micros > endTime.micros
  useOnReturn(() => setTime(serverNow()))
  // Pauses on a hidden page. `useOnReturn` updates it when the page is shown again.
  useEffect(() => (isOnTop && !isOver ? everySecond(() => setTime(serverNow())) : undefined), [isOnTop, isOver])

  if (status === 'end') {
    return <p className="typo-body14B text-center text-primary underline">{t.closed}</p>
  }
  const { days, hours, minutes, seconds, color } = countDown(endTime.micros - time.micros)
  return (
    <div className="flex flex-col items-center">
      {status === 'upcoming' && (
        <p className={`mb-16 rounded-10 px-10 text-12/20 font-bold ${color}`}>{t.untilVotingBegins}</p>
      )}
      <div role="timer" aria-label={`${days} D ${hours}:${minutes}:${seconds}`}>
        <div aria-hidden className="typo-caption12M flex min-h-18 items-center text-black tabular-nums">
          <Digits value={days} color={color} />
          <Separator>D</Separator>
          <Digits value={hours} color={color} />
          <Separator>:</Separator>
          <Digits value={minutes} color={color} />
          <Separator>:</Separator>
          <Digits value={seconds} color={color} />
        </div>
      </div>
    </div>
  )
}

const Separator = ({ children }: { children: string }) => <span className="px-4">{children}</span>

const Digits = ({ value, color }: { value: string; color: string }) =>
  value.split('').map((digit, index) => (
    <span
      // Keys count from the end, so that the last digit keeps its element when the number of digits changes.
      key={index - value.length}
      className={`mx-1 min-w-18 rounded-4 py-2 text-center leading-14 tracking-normal ${color}`}
    >
      {digit}
    </span>
  ))
