/*
 * Draws one cast vote of the history as a card: when it was cast, the title of the vote, the
 * candidate and what was spent. Everything comes from the `pick`, without a query or state of its
 * own. The mark of a partner, where there is one, stands in for both the app icon and the star
 * candy icon.
 */
import { currencyIcons } from '#/features/wallet/currencies'
import { formatCount, getLocaleTextFromJson } from '#/l10n'
import { formatVoteDateTime } from '#/l10n/vote-period'
import type { VotePickModel } from '#/models/vote'
import { WalletCurrency } from '#/models/wallet-summary'
import { PARTNER_MARKS } from '#/ui/art/partners'
import { appIcon } from '#/ui/loading/PulseLoadingIndicator'

import { artistOf, candidateNames } from '../candidate/candidate'

export function VoteHistoryListItem({ pick }: { pick: VotePickModel }) {
  const { vote, voteItem, createdAt } = pick
  // The `|| undefined` matters: `false` or an empty string would get past the `??` below and end
  // up as the image source instead of the app icon.
  const partner = (vote.isPartnership && vote.partner && PARTNER_MARKS[vote.partner]) || undefined
  const { name, group } = candidateNames(voteItem)
  // The record type demands an entry for each currency, so a new one does not compile until its
  // usage is named here.
  const spent: Readonly<Record<WalletCurrency, number | null>> = {
    STAR_CANDY: pick.starCandyUsage,
    BONUS_STAR_CANDY: pick.starCandyBonusUsage,
    COTTON_CANDY: pick.cottonCandyUsage,
  }
  // Null and zero drop out, and the order is that of `WalletCurrency.values`: usages of 100, 0 and
  // null leave star candy alone. With none left the whole line is omitted.
  const usages = WalletCurrency.values.filter((currency) => (spent[currency] ?? 0) > 0)
  return (
    <article className="mx-16 mb-16 rounded-20 bg-white p-16 shadow-card">
      <p className="flex items-center justify-between text-12 text-grey-700 tabular-nums">
        {formatVoteDateTime(createdAt, { withSeconds: true })}
        <img src={partner ?? appIcon} alt="" className="size-24 rounded-6" />
      </p>
      <h2 className="mt-4 line-clamp-2 text-16 font-semibold">{getLocaleTextFromJson(vote.title)}</h2>
      {artistOf(voteItem) && name && (
        <p className="mt-8 flex flex-wrap items-center gap-8 wrap-anywhere">
          <span className="rounded-full bg-point/15 px-10 py-4 text-12 font-bold text-point-900">{name}</span>
          <span className="text-12 text-grey-700">{group}</span>
        </p>
      )}
      {usages.length > 0 && (
        <p className="mt-12 flex flex-wrap items-center gap-x-16 gap-y-8 border-t border-grey-200 pt-12 text-14 font-bold tabular-nums">
          {usages.map((currency) => (
            <span key={currency} className="flex items-center gap-4">
              <img src={(currency === 'STAR_CANDY' && partner) || currencyIcons[currency]} alt="" className="size-24" />
              {formatCount(spent[currency] ?? 0)}
            </span>
          ))}
        </p>
      )}
    </article>
  )
}
