/*
 * Checks which portal, tab and page stack result from the two ways to open the store. The tests
 * run against the real navigation state, which they share, so they begin with setPortal.
 */
import { expect, test, vi } from 'vitest'

import {
  bottomIndexOf,
  goBack,
  navigationInfoProvider,
  push,
  screenInfoMap,
  setPortal,
  voteDetailPage,
} from '#/navigation'

import { openStore, openStoreOverPage } from './open-store'

// Writes to storage do nothing here, and a call to getItem would throw.
vi.stubGlobal('localStorage', { setItem: () => undefined })

const currentPlace = () => {
  const state = navigationInfoProvider.getState()
  const tab = screenInfoMap[state.portalType].bottomNavigationItems[bottomIndexOf(state)]
  return [state.portalType, tab?.title, ...state.voteNavigationStack.map(({ kind }) => kind)]
}

// The last two portals have no store tab, so storeTabOf is negative and the portal "vote" is used.
test.each([
  ['vote', 'vote'],
  ['pic', 'pic'],
  ['community', 'community'],
  ['goongHap', 'vote'],
  ['novel', 'vote'],
] as const)('openStore in the portal %s opens the store of the portal %s', (from, to) => {
  setPortal(from)
  openStore()
  expect(currentPlace()).toEqual([to, 'navStore', 'StorePage'])
})

test('the store tab is selected while the store is open above a page', () => {
  setPortal('vote')
  push(voteDetailPage({ voteId: 7, portal: 'vote' }))
  openStoreOverPage()
  // The stack is listed from bottom to top.
  expect(currentPlace()).toEqual(['vote', 'navStore', 'HomePage', 'VoteDetailPage', 'StorePage'])
  goBack()
  expect(currentPlace()).toEqual(['vote', 'navHome', 'HomePage', 'VoteDetailPage'])
})
