/*
 * Checks that signing out replaces a drawer stack of two pages with one holding only `MyPage`.
 */
import { expect, test } from 'vitest'

import { signOut } from '#/backend/session'
import { openTestBackend, signInAs } from '#/backend/testing'

import { currencyHistoryPage, navigationInfoProvider, pushDrawerPage } from '.'

// Awaited at the top level, so the backend is open before the test signs in.
await openTestBackend()

test('the drawer is reset when the user signs out', async () => {
  const kinds = () => navigationInfoProvider.getState().drawerNavigationStack.map(({ kind }) => kind)
  await signInAs('rich@fans.test')
  pushDrawerPage(currencyHistoryPage())
  expect(kinds()).toEqual(['MyPage', 'CurrencyHistoryPage'])
  await signOut()
  expect(kinds()).toEqual(['MyPage'])
})
