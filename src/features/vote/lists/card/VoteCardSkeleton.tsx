/*
 * Draws the placeholder of a vote card while its data loads. It uses the same card, frame and step
 * classes as the real card, so that little moves when the votes arrive. The status selects what
 * stands for the time and whether the frame holds faces or a podium.
 */
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

import { CARD, CARD_FRAME, CARD_PICTURE, STEPS } from './card-frame'

/**
 * These names differ from those of `VoteStatus`, so `VoteList` has to map them, for example "end"
 * to "ended".
 */
export type VoteCardStatus = 'upcoming' | 'ongoing' | 'ended'

interface VoteCardSkeletonProps {
  readonly status: VoteCardStatus
  readonly fills?: boolean
}

/**
 * `data-fills` switches on the `data-[fills=true]` classes in `CARD`, just as on the real card. An
 * ended vote has one short bar in place of the countdown digits.
 */
export const VoteCardSkeleton = ({ status, fills = false }: VoteCardSkeletonProps) => (
  <div aria-busy data-fills={fills} className={CARD}>
    <div className={CARD_PICTURE}>
      <div className="flex flex-col items-center">
        <div className="mb-8 grid min-h-48 place-items-center">
          <ShimmerLoading className="h-22 w-200 rounded-8" />
        </div>
        {status === 'upcoming' && <ShimmerLoading className="mb-16 h-20 w-88 rounded-10" />}
        {status === 'ended' ? <ShimmerLoading className="h-17 w-72 rounded-4" /> : <Digits />}
      </div>
      <div className="flex grow flex-col pt-24">
        <div className={`${CARD_FRAME} border-grey-200`}>{status === 'upcoming' ? <Faces /> : <Leaders />}</div>
      </div>
    </div>
    <div className="flex justify-center gap-16">
      <ShimmerLoading className="h-32 w-120 rounded-16" />
      <ShimmerLoading className="h-32 w-120 rounded-16" />
    </div>
  </div>
)

/** The countdown: days, hours, minutes and seconds. */
const Digits = () => (
  <div className="flex gap-12">
    {[1, 2, 3, 4].map((pair) => (
      <span key={pair} className="flex gap-2">
        <ShimmerLoading className="size-18 rounded-4" />
        <ShimmerLoading className="size-18 rounded-4" />
      </span>
    ))}
  </div>
)

/**
 * The places are indexes into `STEPS` in the order of a podium with three leaders: second on the
 * left, first in the middle, third on the right.
 */
const Leaders = () => (
  <div className="flex grow justify-evenly px-8 pt-34">
    {[1, 0, 2].map((place) => (
      <span key={place} className={`flex w-(--face) flex-col items-center ${STEPS[place]}`}>
        <ShimmerLoading className="z-1 mb-[calc(var(--face)/-2)] size-(--face) shrink-0 rounded-full border-4 border-white" />
        <ShimmerLoading className="w-full grow" />
      </span>
    ))}
  </div>
)

/**
 * Twelve faces are four columns with three rows, the largest page that `UpcomingCandidates` shows.
 */
const Faces = () => (
  <>
    <div className="grid grow grid-cols-4 content-evenly gap-x-2 gap-y-8 px-4 pt-16">
      {Array.from({ length: 12 }, (_, index) => (
        <span key={index} className="flex flex-col items-center gap-4">
          <ShimmerLoading className="size-[calc(var(--face)*1.5---spacing(64))] rounded-full" />
          <ShimmerLoading className="h-12 w-40 rounded-4" />
        </span>
      ))}
    </div>
    <div className="grid h-48 place-items-center">
      <ShimmerLoading className="h-18 w-96 rounded-9" />
    </div>
  </>
)
