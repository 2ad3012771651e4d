/*
 * Draws a dashed box whose small tip points up, with the bonus for voting and, for a partner's
 * vote, a second line that names the partner in capitals.
 */
import { useTexts } from '#/l10n'
import type { VoteModel } from '#/models/vote'

import { partnerOf } from './PartnerLogo'

/** The benefits of voting, in a speech bubble below the candy. */
export function VotingBubble({ vote }: { vote: VoteModel }) {
  const t = useTexts()
  // Undefined also for a partnership with an empty partner name, which hides the second line.
  const partner = partnerOf(vote)
  return (
    <div className="relative mt-8 rounded-12 border-[1.5px] border-dashed border-accessible-primary bg-secondary p-8 text-12/18 font-semibold text-balance text-accessible-primary">
      <svg viewBox="0 0 18 10" aria-hidden className="absolute -top-10 left-16 h-10 w-18">
        <path d="M1 11 9 2l8 9" className="fill-secondary stroke-accessible-primary" strokeWidth="1.5" />
      </svg>
      <p>· {t.bonusForVotes}</p>
      {partner && <p>· {t.partnerBenefits(partner.toUpperCase())}</p>}
    </div>
  )
}
