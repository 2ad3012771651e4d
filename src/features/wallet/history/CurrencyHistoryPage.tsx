/*
 * Shows the signed-in user's balance changes, one paged list per currency behind tabs. The page
 * holds the selected tab and passes the user's id down to a list component, which builds a query
 * provider from currency and id. That provider feeds the infinite query and is used again to
 * refetch the loaded pages when the user comes back. Rows then format one entry, with texts from
 * the current language.
 */
import { useInfiniteQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { refetchAllPages } from '#/backend/pagination'
import { useUserId } from '#/backend/session'
import { formatCount, useTexts } from '#/l10n'
import { formatVoteDateTime } from '#/l10n/vote-period'
import type { CurrencyHistoryItemModel } from '#/models/currency-history'
import { WalletCurrency } from '#/models/wallet-summary'
import { useOnReturn } from '#/navigation'
import { TabView } from '#/ui/controls/TabView'
import { EmptyView } from '#/ui/lists/EmptyView'
import { PagedList } from '#/ui/lists/PagedList'

import { currencyIcons, currencyName } from '../currencies'
import { currencyHistoryProvider } from './currency-history'

const FIRST = 'COTTON_CANDY'
/**
 * The filter keeps the first currency from getting a second tab; the others stay in the order of
 * WalletCurrency.values.
 */
const currencies = [FIRST, ...WalletCurrency.values.filter((currency) => currency !== FIRST)] as const

/** All changes to the user's balances, with a tab for each currency. */
export function CurrencyHistoryPage() {
  const t = useTexts()
  const userId = useUserId()
  const [selected, select] = useState<string>(FIRST)
  // This return must stay below the hooks, so that their order is the same in each render. After
  // it, userId is a string, as CurrencyHistory requires.
  if (userId === null) return null
  const tabs = currencies.map((currency) => ({
    value: currency,
    label: currencyName(t, currency),
    content: <CurrencyHistory currency={currency} userId={userId} />,
  }))
  return <TabView tabs={tabs} selected={selected} onSelected={select} />
}

function CurrencyHistory({ currency, userId }: { currency: WalletCurrency; userId: string }) {
  const t = useTexts()
  // The user id is part of the query key, so two accounts on one device don't share cached
  // entries.
  const provider = currencyHistoryProvider(currency, userId)
  const query = useInfiniteQuery(provider)
  useOnReturn(() => refetchAllPages(provider))
  return (
    <PagedList query={query} keyOf={({ id }) => id} growsOnTap empty={<EmptyView message={t.noHistory} />}>
      {(item) => <CurrencyHistoryListItem item={item} />}
    </PagedList>
  )
}

function CurrencyHistoryListItem({ item }: { item: CurrencyHistoryItemModel }) {
  const t = useTexts()
  // The delta is a bigint, hence the comparisons with 0n: 5n gets a plus sign, while zero gets
  // none and has the same colour as a gain.
  const { currency, delta, createdAt, expiresAt } = item
  return (
    <article className="mx-16 flex items-start gap-12 border-b border-grey-200 py-14">
      <img src={currencyIcons[currency]} alt="" className="size-32 shrink-0" />
      <div className="min-w-0 grow text-12/18 text-grey-700 tabular-nums">
        <p className="flex flex-wrap justify-between gap-x-8 text-16/22 text-grey-900">
          <span className="text-14 font-semibold">{currencyName(t, currency)}</span>
          <b className={`ml-auto font-bold ${delta < 0n ? 'text-error-text' : 'text-point-900'}`}>
            {delta > 0n && '+'}
            {formatCount(delta)}
          </b>
        </p>
        <p>{formatVoteDateTime(createdAt, { withSeconds: true })}</p>
        {expiresAt && (
          <p>
            {t.expiresOn}: {formatVoteDateTime(expiresAt, { withSeconds: true })}
          </p>
        )}
      </div>
    </article>
  )
}
