import { expect, test } from 'vitest'

import { BackendError } from '#/backend'
import { signOut } from '#/backend/session'
import { openTestBackend, signInAs } from '#/backend/testing'
import { setLanguage } from '#/l10n'
import { closeOverlays, overlaysProvider } from '#/navigation'

import { runGuardedShow } from './guarded-show'

await openTestBackend()
await setLanguage('ko')

const dialogs = () => overlaysProvider.getState().entries.flatMap(({ kind, open }) => (open ? kind : []))

test('whoever stops waiting is told nothing, and no advert comes after them', async () => {
  await signInAs('poor@fans.test')
  let signal: AbortSignal | undefined
  const isOver = runGuardedShow('tapjoy', (wait) => {
    signal = wait
    return new Promise(() => {})
  })
  expect(dialogs()).toEqual(['AdLoadingDialog'])
  closeOverlays()
  await isOver
  expect([signal?.aborted, dialogs()]).toEqual([true, []])
})

test('who asked for an advert is told that none comes, and nobody else', async () => {
  await signInAs('poor@fans.test')
  await runGuardedShow('tapjoy', async () => {
    await signInAs('rich@fans.test')
    throw new Error('Somebody else is here now')
  })
  expect(dialogs()).not.toContain('SimpleDialog')
  await runGuardedShow('tapjoy', () => Promise.reject(new Error('No wall')))
  expect(dialogs()).toContain('SimpleDialog')
  closeOverlays()
  await runGuardedShow('tapjoy', async () => {
    await signOut()
    throw new BackendError('FunctionException', { status: 403, body: { reason: 'ACCOUNT_DELETED' } })
  })
  expect(overlaysProvider.getState().entries.at(-1)?.args).toMatchObject({ content: '탈퇴한 회원입니다.' })
})
