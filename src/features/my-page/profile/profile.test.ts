/*
 * Runs the nickname change and the account deletion against a test backend whose network and
 * database can be disturbed. The first test loses answers and expects success all the same; the
 * second goes through four failures and compares what the user is told. The steps build on each
 * other, so their order matters.
 */
import { expect, test } from 'vitest'

import { currentUserId } from '#/backend/session'
import { openTestBackend, signInAs } from '#/backend/testing'
import { text } from '#/core/record'
import { formDraft } from '#/features/account'
import { setLanguage, texts } from '#/l10n'
import { globalStorage } from '#/platform/preferences'
import { errorMessageOf } from '#/ui/feedback/error-message'

import { isNicknameRejected, updateNickname } from './nickname'
import { withdrawAccount } from './withdrawal'

const { network, world } = await openTestBackend()
await setLanguage('ko')

/** Returns the result that the user sees. */
const changeNickname = async (nickname: string) => {
  try {
    await updateNickname(nickname)
    return 'changed'
  } catch (error) {
    return isNicknameRejected(error as Error) ? 'refused' : errorMessageOf(error as Error)
  }
}

test('changing the name and deleting the account succeed although the response is lost', async () => {
  const userId = await signInAs('poor@fans.test')
  const form = formDraft(userId, 'inquiry', text, '')
  await globalStorage.saveData(form.key, '"캔디가"')
  // Shows that the draft exists, so that finding it empty after the deletion proves something.
  expect(await form.read()).toBe('캔디가')
  // With the answers lost, success has to be read from the refetched profile.
  network.losesAnswerOf = 'functions/v1/'
  expect(await changeNickname('새벽별')).toBe('changed')
  await withdrawAccount()
  expect([currentUserId(), await form.read()]).toEqual([null, ''])
  // Both tests share this network, so the disturbance must end here.
  network.losesAnswerOf = undefined
})

test('a rejected name, no network, a withdrawn account and an ended session have different messages', async () => {
  await signInAs('rich@fans.test')
  expect(await changeNickname('첫줄예매')).toBe('refused')
  network.isCut = true
  expect(await changeNickname('저녁별')).toBe(texts().checkInternet)
  network.isCut = false
  const { database } = world
  await database.rows('update user_profiles set deleted_at = now() where id = $1', [currentUserId()])
  expect(await changeNickname('저녁별')).toBe(texts().withdrawnMember)
  // Undone, so that the next failure comes from the session and not from the withdrawn account.
  await database.rows('update user_profiles set deleted_at = null')
  // Tokens issued from here on have already expired, and without the refresh tokens the session
  // cannot be renewed.
  world.tokenLife = -10
  await signInAs('rich@fans.test')
  await database.rows('delete from auth.refresh_tokens')
  expect(await changeNickname('저녁별')).toBe(texts().logInAgain)
})
