import { useState } from 'react'

import { FreeChargeStation } from '#/features/free-candy'
import { useTexts } from '#/l10n'
import { useIsFirstPage, usePageChrome } from '#/navigation'
import { TabView } from '#/ui/controls/TabView'

import { PurchaseStarCandy } from './PurchaseStarCandy'

/** Where candy comes from: the store, and what there is for free. */
export function StorePage() {
  const t = useTexts()
  const [selected, select] = useState('store')
  const tabs = [
    { value: 'store', label: t.buyStarCandy, content: <PurchaseStarCandy /> },
    { value: 'free', label: t.freeChargingStation, content: <FreeChargeStation /> },
  ]
  const pageTitle = tabs.find(({ value }) => value === selected)?.label ?? ''
  // Over another page it needs the way back to it.
  const showTopMenu = !useIsFirstPage()
  usePageChrome({ showBottomNavigation: true, showPortal: true, showTopMenu, pageTitle })
  return <TabView tabs={tabs} selected={selected} onSelected={select} isSwipeable />
}
