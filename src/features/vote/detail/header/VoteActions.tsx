/*
 * Two buttons for a vote's page whose taps open dialogs. One explains weekly votes, the other
 * starts an artist request for the given vote, which needs a logged-in user.
 */
import { isLoggedIn, showRequireLoginDialog } from '#/features/account'
import { voteItemRequestDialog } from '#/features/artists'
import { useTexts } from '#/l10n'
import type { VoteModel } from '#/models/vote'
import { show } from '#/navigation'
import { WeeklyInfoIcon } from '#/ui/art/WeeklyInfoIcon'
import { UnderlinedText } from '#/ui/controls/UnderlinedText'
import { showSimpleDialog } from '#/ui/dialogs'
import { PlusIcon } from '#/ui/icons'

export function WeeklyInfoLink() {
  const t = useTexts()
  const explain = () => showSimpleDialog({ title: t.weeklyVoteGuide, content: t.weeklyVoteExplanation })
  return (
    <button type="button" onClick={() => void explain()} className="press tap-44 flex items-center gap-6 text-primary">
      <WeeklyInfoIcon />
      <UnderlinedText text={t.whatIsWeeklyVote} className="typo-body14B" underlineThickness={1} gap={1} />
    </button>
  )
}

export function ArtistRequestButton({ vote: { id, area, stopAt } }: { vote: VoteModel }) {
  const t = useTexts()
  // The login state is read at the tap and not while rendering, so a user who has logged in
  // meanwhile gets the request dialog even if this button has not rendered again. A guest gets
  // only the login dialog: the request does not continue from here afterwards, so it takes another
  // tap.
  const request = () =>
    isLoggedIn() ? show(voteItemRequestDialog({ voteId: id, area, stopAt })) : showRequireLoginDialog()
  return (
    <button
      type="button"
      onClick={() => void request()}
      className="press tap-44 flex min-h-30 items-center gap-8 rounded-20 bg-primary px-12 text-on-primary shadow-[0_6px_14px_color-mix(in_srgb,var(--color-primary)_30%,transparent)]"
    >
      <span className="grid size-20 place-items-center rounded-10 bg-white/20">
        <PlusIcon aria-hidden className="size-14" />
      </span>
      <span className="text-12 font-semibold">{t.artistRequest}</span>
    </button>
  )
}
