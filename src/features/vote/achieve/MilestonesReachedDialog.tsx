/*
 * Shows the reached milestones in a modal with confetti and closes it after 3.7 seconds without
 * scrolling. A single timer, kept in a ref, starts on mount, starts again with each scroll event
 * and is cleared on unmount. The panel and its cards share one entrance animation, and a stronger
 * border marks the milestones that are new.
 */
import { Dialog } from '@base-ui/react/dialog'
import { useEffect, useRef } from 'react'

import { formatCount, getLocaleTextFromJson, useTexts } from '#/l10n'
import type { VoteAchieve } from '#/models/vote'
import { useOverlay } from '#/navigation'
import { ModalDialog } from '#/ui/dialogs/ModalDialog'
import { scrollByKeys } from '#/ui/lists/scroll-by-keys'
import { QuorviCachedNetworkImage } from '#/ui/pictures/QuorviCachedNetworkImage'

import { Confetti } from '../voting/celebration/Confetti'

/** In milliseconds: the opening animation, then time to read. */
const SHOWN_FOR = 700 + 3_000

/**
 * The control point of 1.56 lets the scale overshoot before it settles at full size. `motion-safe`
 * limits the start from 0 to users who have not asked for reduced motion; for others the element
 * appears at full size.
 */
const popIn = 'transition-[scale] duration-500 ease-[cubic-bezier(0.34,1.56,0.64,1)] motion-safe:starting:scale-0'

/**
 * `fresh` must hold the same objects as `reached`, since `includes` compares them by identity and
 * a copy would lose its highlighted border. `useCelebration` ensures this by filtering `reached`.
 */
export interface MilestonesReachedProps {
  readonly reached: readonly VoteAchieve[]
  /** The milestones in `reached` that are celebrated for the first time. */
  readonly fresh: readonly VoteAchieve[]
}

/** Celebrates the milestones of a vote for every user on the page. Closes automatically. */
export function MilestonesReachedDialog({ reached, fresh }: MilestonesReachedProps) {
  const t = useTexts()
  const { close } = useOverlay()
  // A ref, because a new timer needs no render, and the scroll handler and the cleanup must both
  // see the latest one.
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)

  /** Scrolling restarts the time to read. */
  function restartTimer() {
    // Without this the earlier timer would still fire and close the dialog while the user reads.
    // After a last scroll at 3,000 ms it closes at 6,700 ms instead of 3,700 ms.
    clearTimeout(timer.current)
    timer.current = setTimeout(() => close(), SHOWN_FOR)
  }
  useEffect(() => {
    timer.current = setTimeout(() => close(), SHOWN_FOR)
    // Looks up the ref only when the cleanup runs, so it also stops a timer that scrolling has
    // started since the effect ran.
    return () => clearTimeout(timer.current)
  }, [close])

  return (
    <ModalDialog backdrop="bg-black/70" className="mx-20 w-353 max-w-full">
      <Confetti />
      <section
        ref={scrollByKeys}
        onScroll={restartTimer}
        className={`no-scrollbar max-h-[calc(100dvh---spacing(80))] overflow-y-auto rounded-24 bg-[linear-gradient(135deg,var(--color-primary)_66%,var(--color-secondary)_135%)] p-24 shadow-[0_0_15px_3px_color-mix(in_srgb,var(--color-primary)_40%,transparent)] ${popIn}`}
      >
        <Dialog.Title className="rounded-16 bg-black/30 px-16 py-10 text-center text-18 font-bold text-white">
          {t.milestonesReached(reached.length)}
        </Dialog.Title>
        <ul className="mt-24 flex flex-wrap justify-center gap-16">
          {reached.map((milestone) => (
            <li
              key={milestone.id}
              className={`flex basis-[calc(50%---spacing(8))] flex-col items-center rounded-16 bg-black/20 px-12 py-16 text-center text-white odd:mb-20 even:mt-20 ${fresh.includes(milestone) ? 'border-2 border-sub' : 'border border-white/30'} ${popIn}`}
            >
              {milestone.reward.thumbnail && (
                <QuorviCachedNetworkImage
                  url={milestone.reward.thumbnail}
                  width={80}
                  height={80}
                  className="mb-12 shrink-0 rounded-full! border-2 border-white"
                />
              )}
              <span className="text-16 font-bold tabular-nums">{formatCount(milestone.amount)}</span>
              <span className="mt-4 line-clamp-4 text-12/18 wrap-anywhere">
                {getLocaleTextFromJson(milestone.reward.title)}
              </span>
            </li>
          ))}
        </ul>
      </section>
    </ModalDialog>
  )
}
