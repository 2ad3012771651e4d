/*
 * Checks that a failed show opens a dialog only for the user who started it.
 */
import { expect, test } from 'vitest'

import { openTestBackend, signInAs } from '#/backend/testing'
import { setLanguage } from '#/l10n'
import { overlaysProvider } from '#/navigation'

import { runGuardedShow } from './guarded-show'

await openTestBackend()
await setLanguage('ko')

test('who asked for an advert is told that none comes, and nobody else', async () => {
  const dialogs = () => overlaysProvider.getState().entries.map(({ kind }) => kind)
  await signInAs('poor@fans.test')
  await runGuardedShow('tapjoy', async () => {
    // The user changes while the show runs, so the error comes too late for the one who asked.
    await signInAs('rich@fans.test')
    throw new Error('Somebody else is here now')
  })
  // Has to come before the second run, which adds the very dialog that must be missing here.
  expect(dialogs()).not.toContain('SimpleDialog')
  await runGuardedShow('tapjoy', () => Promise.reject(new Error('No wall')))
  expect(dialogs()).toContain('SimpleDialog')
})
