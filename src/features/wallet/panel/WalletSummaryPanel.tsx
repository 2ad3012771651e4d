import { serverNow } from '#/backend/server-clock'
import { useServerTime } from '#/backend/use-server-time'
import { toDate } from '#/core/date-time'
import { formatCount, useLocale, useTexts } from '#/l10n'
import { formatLocalDateTime } from '#/l10n/local-format'
import { balanceOf, WalletCurrency, type WalletSummaryModel } from '#/models/wallet-summary'
import { FailedPart } from '#/ui/lists/FailedView'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

import { currencyIcons, currencyName } from '../currencies'
import { refreshWallet, useWalletSummary } from '../wallet-summary'

/** The cards are side by side, and wrap if the system's font is very large. That changes "ch", but not "em". */
const CARD = 'flex min-w-0 flex-[1_0_11ch] flex-col rounded-12 border p-10'

/** The user's balances, and which candy expires next. */
export function WalletSummaryPanel() {
  const t = useTexts()
  const { data: wallet, isError, isFetching } = useWalletSummary()
  if (wallet) return <Balances wallet={wallet} />
  if (!isError || isFetching) return <WalletSummarySkeleton />
  return <FailedPart message={t.loadWalletFailed} onRetry={() => void refreshWallet()} />
}

/**
 * Returns the lines about the cotton candy that expires next. Candy expires at midnight in Korea, but "today" ends at
 * midnight on this phone.
 */
function useExpiry({ cottonExpiringAmount, cottonNextExpiresAt }: WalletSummaryModel): readonly string[] {
  const t = useTexts()
  const locale = useLocale()
  const today = toDate(serverNow())
  const midnight = { micros: today.setHours(24, 0, 0, 0) * 1_000, isUtc: false }
  useServerTime([midnight])
  const amount = cottonExpiringAmount > 0n && formatCount(cottonExpiringAmount)
  const next = cottonNextExpiresAt && t.nextExpiry(formatLocalDateTime(cottonNextExpiresAt, locale))
  if (amount && next && cottonNextExpiresAt.micros > midnight.micros) return [`${next} · ${amount}`]
  return [amount && t.expiresToday(amount), next].filter((line) => typeof line === 'string')
}

function Balances({ wallet }: { wallet: WalletSummaryModel }) {
  const expiry = useExpiry(wallet)
  return (
    <>
      <ul className="flex flex-wrap gap-8">
        {WalletCurrency.values.map((currency) => (
          <WalletCurrencySegment key={currency} currency={currency} amount={balanceOf(wallet, currency)} />
        ))}
      </ul>
      {expiry.length > 0 && (
        <p className="mt-8 rounded-8 bg-[#fff0f7] px-12 py-8 text-12/18 font-medium whitespace-pre-line text-[#b3195e]">
          {expiry.join('\n')}
        </p>
      )}
    </>
  )
}

/** The largest product of font size and number of characters that fits a card. A long number gets a smaller font. */
const WIDTH = 140

function WalletCurrencySegment({ currency, amount }: { currency: WalletCurrency; amount: bigint }) {
  const t = useTexts()
  const text = formatCount(amount)
  const look = currency === 'COTTON_CANDY' ? 'border-[#f5a3b8] bg-[#fff0f7] text-[#b3195e]' : 'border-primary/25'
  return (
    <li className={`${CARD} ${look}`}>
      <img src={currencyIcons[currency]} alt="" className="size-38" />
      <span className="mt-4 -mb-4 line-clamp-4 grow pb-4 text-12/18 break-keep wrap-anywhere text-grey-700">
        {currencyName(t, currency)}
      </span>
      <span
        className="font-bold whitespace-nowrap tabular-nums"
        style={{ fontSize: `calc(var(--spacing) * ${Math.min(18, WIDTH / text.length)})` }}
      >
        {text}
      </span>
    </li>
  )
}

const WalletSummarySkeleton = () => (
  <div aria-busy className="flex flex-wrap gap-8">
    {WalletCurrency.values.map((currency) => (
      <span key={currency} className={`${CARD} border-grey-200`}>
        <ShimmerLoading className="size-38 rounded-full" />
        <ShimmerLoading className="mt-4 h-18 w-48 rounded-4" />
        <ShimmerLoading className="mt-4 h-22 rounded-4" />
      </span>
    ))}
  </div>
)
