/*
 * Shows operators two tabs of payment counts and revenue, and everyone else a refusal. Both tabs
 * use one list component, which differs only in the query it is given and handles loading, failure
 * and an empty result itself.
 */
import { useQuery } from '@tanstack/react-query'
import { useState, type ReactNode } from 'react'

import { isOperator, useUserInfo } from '#/features/account'
import { TabView } from '#/ui/controls/TabView'
import { scrollByKeys } from '#/ui/lists/scroll-by-keys'
import { MediumPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'

import { platformPaymentBreakdownProvider, productPaymentBreakdownProvider } from './payment-breakdown'

/**
 * Created once for the module. These are only elements: a query starts when `TabView` mounts its
 * tab.
 */
const tabs = [
  {
    value: 'platform',
    label: '플랫폼별',
    content: <PaymentBreakdown key="platform" provider={platformPaymentBreakdownProvider} />,
  },
  {
    value: 'product',
    label: '상품별',
    content: <PaymentBreakdown key="product" provider={productPaymentBreakdownProvider} />,
  },
]

/** The revenue by platform and by product. Only for operators, so the texts are only in Korean. */
export function ChargeHistoryPage() {
  const { data: profile } = useUserInfo()
  const [selected, select] = useState('platform')
  // Returns before the tabs are rendered, so this page starts no payment query for other users.
  if (!isOperator(profile)) return <Centered>접근 권한이 없습니다.</Centered>
  return <TabView tabs={tabs} selected={selected} onSelected={select} isSwipeable />
}

function PaymentBreakdown({ provider }: { provider: typeof platformPaymentBreakdownProvider }) {
  const { data: rows, isFetching } = useQuery(provider)
  // Without rows, a running request shows the indicator and a finished one the error. Rows already
  // loaded stay visible during a refetch.
  if (!rows)
    return <Centered>{isFetching ? <MediumPulseLoadingIndicator /> : '충전 내역을 불러오지 못했습니다.'}</Centered>
  // An empty array is truthy, so it passes the check above and needs its own message.
  if (rows.length === 0) return <Centered>충전 내역이 없습니다.</Centered>
  return (
    <ul ref={scrollByKeys} className="h-full overflow-y-auto px-16 pb-safe-24">
      {rows.map(({ key, payCount, revenueUsd }) => (
        <li key={key} className="border-b border-grey-200 py-14">
          <h2 className="text-16 font-semibold wrap-anywhere">{key}</h2>
          <p className="mt-2 text-grey-700 tabular-nums">
            결제 {String(payCount)}건 · ${revenueUsd}
          </p>
        </li>
      ))}
    </ul>
  )
}

const Centered = ({ children }: { children: ReactNode }) => (
  <div className="grid h-full place-items-center p-24 text-center">{children}</div>
)
