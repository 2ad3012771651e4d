import { PlayFillIcon } from '#/ui/icons'

interface VoteCommonTitleProps {
  readonly title: string
  /** Unlimited by default. */
  readonly maxLines?: number
}

/** The title of a vote, or a similar heading, between two arrowheads. */
export const VoteCommonTitle = ({ title, maxLines }: VoteCommonTitleProps) => (
  <div className="flex min-h-48 w-full items-center gap-8 rounded-24 border-[1.5px] border-primary bg-secondary px-12 py-8">
    <PlayFillIcon aria-hidden className="size-14 shrink-0 text-primary" />
    <h2
      style={{ WebkitLineClamp: maxLines }}
      className={`min-w-0 grow text-center text-16/24 font-semibold text-black ${maxLines ? 'line-clamp-1' : ''}`}
    >
      {title}
    </h2>
    <PlayFillIcon aria-hidden className="size-14 shrink-0 rotate-180 text-primary" />
  </div>
)

/** The start and end of a vote, shown below its title. */
export const VotePeriodLabel = ({ text }: { text: string }) => (
  <p className="w-full rounded-12 border border-grey-200 px-12 py-8 text-center text-12/18 text-grey-700">{text}</p>
)
