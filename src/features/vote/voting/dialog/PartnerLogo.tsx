import type { VoteModel } from '#/models/vote'
import logoMark from '#/ui/art/logo-mark.svg'
import { PARTNER_LOGOS } from '#/ui/art/partners'

/** Returns undefined for a vote without a partner. */
export const partnerOf = ({ isPartnership, partner }: VoteModel): string | undefined =>
  isPartnership && partner ? partner : undefined

/** The partner's logo at the bottom of the voting dialog, or ours. */
export function PartnerLogo({ vote }: { vote: VoteModel }) {
  const partner = partnerOf(vote)
  if (!partner) return <img src={logoMark} alt="" className="size-40" />
  const logo = Object.hasOwn(PARTNER_LOGOS, partner) ? PARTNER_LOGOS[partner] : undefined
  if (logo) return <img src={logo} alt={partner} className="size-64 object-contain" />
  return (
    <span className="grid size-64 place-items-center rounded-4 bg-primary p-4 text-center text-10 font-bold text-on-primary">
      {partner.toUpperCase()}
    </span>
  )
}
