/*
 * Shows the store as two tabs, one for buying star candy and one for free charging, and keeps the
 * selected tab in local state.
 */
import { useState } from 'react'

import { FreeChargeStation } from '#/features/free-candy'
import { useTexts } from '#/l10n'
import { usePageTitle } from '#/navigation'
import { TabView } from '#/ui/controls/TabView'

import { PurchaseStarCandy } from './PurchaseStarCandy'

export function StorePage() {
  const t = useTexts()
  const [selected, select] = useState('store')
  const tabs = [
    { value: 'store', label: t.buyStarCandy, content: <PurchaseStarCandy /> },
    { value: 'free', label: t.freeChargingStation, content: <FreeChargeStation /> },
  ]
  // The title follows the selected tab; an unmatched value would give an empty title.
  usePageTitle(tabs.find(({ value }) => value === selected)?.label ?? '')
  return <TabView tabs={tabs} selected={selected} onSelected={select} isSwipeable />
}
