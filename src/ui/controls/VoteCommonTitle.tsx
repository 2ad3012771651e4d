import { PlayFillIcon } from '#/ui/icons'

interface VoteCommonTitleProps {
  readonly title: string
  /** Without it a long title takes as many lines as it needs. */
  readonly maxLines?: number
}

/** The name of a vote, or a heading like it, between two marks that point at it. */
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

/** From when to when a vote runs, under its title. */
export const VotePeriodLabel = ({ text }: { text: string }) => (
  <p className="w-full rounded-12 border border-grey-200 px-12 py-8 text-center text-12/18 text-grey-700">{text}</p>
)
