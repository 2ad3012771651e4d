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

vi.stubGlobal('localStorage', { setItem: () => undefined })

const place = () => {
  const state = navigationInfoProvider.getState()
  const tab = screenInfoMap[state.portalType].bottomNavigationItems[bottomIndexOf(state)]
  return [state.portalType, tab?.title, ...state.voteNavigationStack.map(({ kind }) => kind)]
}

test.each([
  ['vote', 'vote'],
  ['pic', 'pic'],
  ['community', 'community'],
  ['goongHap', 'vote'],
  ['novel', 'vote'],
] as const)('from the portal %s the way to the store leads to that of %s', (from, to) => {
  setPortal(from)
  openStore()
  expect(place()).toEqual([to, 'navStore', 'StorePage'])
})

test('a store over a page marks its tab as long as it is seen', () => {
  setPortal('vote')
  push(voteDetailPage({ voteId: 7, portal: 'vote' }))
  openStoreOverPage()
  expect(place()).toEqual(['vote', 'navStore', 'HomePage', 'VoteDetailPage', 'StorePage'])
  goBack()
  expect(place()).toEqual(['vote', 'navHome', 'HomePage', 'VoteDetailPage'])
})
