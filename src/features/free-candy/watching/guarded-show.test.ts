/*
 * Drives runGuardedShow against a test backend and reads the overlay store to see which dialogs
 * the user would face. The cases share one module-level loading state and one overlay stack, so
 * each call is awaited before the next one starts.
 */
import { expect, test } from 'vitest'

import { BackendError } from '#/backend'
import { signOut } from '#/backend/session'
import { openTestBackend, signInAs } from '#/backend/testing'
import { setLanguage } from '#/l10n'
import { closeOverlays, overlaysProvider } from '#/navigation'

import { runGuardedShow } from './guarded-show'

await openTestBackend()
await setLanguage('ko')

/**
 * A closed overlay can still be in the entries, so only the open ones count.
 */
const dialogs = () => overlaysProvider.getState().entries.flatMap(({ kind, open }) => (open ? kind : []))

test('closing the loading dialog aborts the ad and shows no error', async () => {
  await signInAs('poor@fans.test')
  let signal: AbortSignal | undefined
  const isOver = runGuardedShow('tapjoy', (wait) => {
    signal = wait
    // Never settles, so only the cancellation can end the call before its timeout.
    return new Promise(() => {})
  })
  expect(dialogs()).toEqual(['AdLoadingDialog'])
  closeOverlays()
  await isOver
  expect([signal?.aborted, dialogs()]).toEqual([true, []])
})

test('an error is shown only to the user who requested the ad, or whose account was deleted', async () => {
  await signInAs('poor@fans.test')
  await runGuardedShow('tapjoy', async () => {
    await signInAs('rich@fans.test')
    throw new Error('Another user has signed in')
  })
  expect(dialogs()).not.toContain('SimpleDialog')
  await runGuardedShow('tapjoy', () => Promise.reject(new Error('No offerwall')))
  expect(dialogs()).toContain('SimpleDialog')
  closeOverlays()
  await runGuardedShow('tapjoy', async () => {
    await signOut()
    throw new BackendError('FunctionException', { status: 403, body: { reason: 'ACCOUNT_DELETED' } })
  })
  // The sign-out has changed the current user, so only isAccountDeleted lets this message through.
  expect(overlaysProvider.getState().entries.at(-1)?.args).toMatchObject({ content: '탈퇴한 회원입니다.' })
})
