/*
 * Checks that a start without configuration rejects with its cause, and that asking for the client
 * afterwards repeats that cause.
 */
import { expect, test } from 'vitest'

import { getSupabaseClient, initializeSupabase } from './client'

test('after a start that failed every call says why', async () => {
  const reason = 'The configuration is not initialised'
  await expect(initializeSupabase()).rejects.toThrow(reason)
  const message = 'Supabase가 초기화되지 않았습니다. initializeSupabase()를 먼저 호출하세요. 에러: '
  expect(() => getSupabaseClient()).toThrow(`${message}Error: ${reason}`)
})
