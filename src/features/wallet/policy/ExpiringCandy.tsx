/*
 * Renders a table of candy that will expire: one row for cotton candy from the wallet query, then
 * a row per entry of the bonus list given by the parent. The two sources load and fail
 * independently, so each has its own fallback row. Both kinds of row go through the same
 * component, which decides whether the expiry is shown as a short midnight text or as a local date
 * and time.
 */
import { formatDateTime, toDate, type DateTime } from '#/core/date-time'
import { formatCount, useLocale, useTexts } from '#/l10n'
import { formatLocalDateTime } from '#/l10n/local-format'
import type { WalletCurrency } from '#/models/wallet-summary'
import { MediumPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'

import { currencyIcons, currencyName } from '../currencies'
import { useWalletSummary } from '../wallet-summary'
import type { ExpiringBonus } from './expiring-bonus'

const ROW = 'flex flex-wrap items-center gap-x-8 px-12 py-10 text-12/18'
/** The same column widths in every row. They grow with the font size, and wrap if the text is very large. */
const NAME = 'flex-[5_1_10ch]'
const DATE = 'flex-[3_1_10ch]'
/**
 * Spare width is shared 5 to 3 to 3: of 110 extra pixels the name gets 50, the date 30 and the
 * amount 30.
 */
const AMOUNT = 'flex-[3_1_8ch] text-right'

/** Lists the user's candy by expiry date. `bonus` is undefined if it could not be fetched. */
export function ExpiringCandy({ bonus }: { bonus: readonly ExpiringBonus[] | undefined }) {
  const t = useTexts()
  // Wallet data takes precedence over an error, so balances already loaded stay visible if a later
  // fetch fails. An empty bonus list adds no row, unlike undefined, which adds the failure text.
  const { data: wallet, isError } = useWalletSummary()
  return (
    <section className="mb-32">
      <h3 className="text-16 font-bold">{t.myExpiringCandy}</h3>
      <p className="mt-4 text-grey-700">{t.myExpiringCandyExplanation}</p>
      <ul className="mt-12 divide-y divide-grey-200 overflow-hidden rounded-12 border border-grey-200">
        <li className={`bg-grey-100 font-bold ${ROW}`}>
          <span className={NAME}>{t.currency}</span>
          <span className={DATE}>{t.expiresOn}</span>
          <span className={AMOUNT}>{t.amount}</span>
        </li>
        {wallet && (
          <Row
            currency="COTTON_CANDY"
            expiresAt={wallet.cottonNextExpiresAt}
            midnight={t.tonightAtMidnight}
            amount={wallet.cottonExpiringAmount}
            look="bg-primary/5"
          />
        )}
        {!wallet && (
          <li className="grid place-items-center p-16">
            {isError ? t.errorOccurred : <MediumPulseLoadingIndicator />}
          </li>
        )}
        {bonus?.map(({ expiresAt, amount }) => (
          <Row
            key={expiresAt.micros}
            currency="BONUS_STAR_CANDY"
            expiresAt={expiresAt}
            midnight={formatDateTime({ ...expiresAt, isUtc: false }).slice(0, 10)}
            amount={amount}
            look="bg-point/10"
          />
        ))}
        {!bonus && <li className="px-12 py-10 text-12/18 text-grey-700">{t.loadExpiringBonusFailed}</li>}
      </ul>
    </section>
  )
}

interface RowProps {
  readonly currency: WalletCurrency
  /**
   * Null counts as midnight, so the row shows the midnight text.
   */
  readonly expiresAt: DateTime | null
  /** Candy expires at midnight in Korea. If that is midnight on this phone too, this text replaces date and time. */
  readonly midnight: string
  /**
   * Bonus amounts are plain numbers, the other currency's amount may be a bigint.
   */
  readonly amount: number | bigint
  readonly look: string
}

function Row({ currency, expiresAt, midnight, amount, look }: RowProps) {
  const t = useTexts()
  const locale = useLocale()
  // Uses the phone's time zone. The start of 15 February in Korea is hour 0 on a phone there,
  // which gives the midnight text, but 15:00 on 14 February on a phone in UTC, which gives date
  // and time. The null check must come first, and also tells TypeScript that expiresAt is set
  // wherever isMidnight is false.
  const isMidnight = !expiresAt || toDate(expiresAt).getHours() === 0
  return (
    <li className={`${look} ${ROW}`}>
      <span className={`flex items-center gap-6 font-semibold ${NAME}`}>
        <img src={currencyIcons[currency]} alt="" className="size-20 shrink-0" />
        <span className="min-w-0 break-keep wrap-anywhere">{currencyName(t, currency)}</span>
      </span>
      <span className={`text-grey-700 tabular-nums ${DATE}`}>
        {isMidnight ? midnight : formatLocalDateTime(expiresAt, locale)}
      </span>
      <b className={`font-bold whitespace-nowrap tabular-nums ${AMOUNT}`}>{formatCount(amount)}</b>
    </li>
  )
}
