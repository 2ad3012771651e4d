import { expect, test } from 'vitest'

import { currentUserId } from '#/backend/session'
import { openTestBackend, signInAs } from '#/backend/testing'

import { updateNickname } from './nickname'
import { withdrawAccount } from './withdrawal'

const { network } = await openTestBackend()

test('what was done to an account is no failure because the answer was lost', async () => {
  await signInAs('poor@fans.test')
  network.losesAnswerOf = 'functions/v1/'
  expect(await updateNickname('새벽별')).toBe(true)
  network.isCut = true
  expect(await updateNickname('저녁별')).toBe(false)
  await expect(withdrawAccount()).rejects.toThrow()
  network.isCut = false
  await withdrawAccount()
  expect(currentUserId()).toBeNull()
})
