/*
 * Checks that failureForTesters adds build details when the installer is null, and returns the
 * bare message once an installer is named.
 */
import { expect, test } from 'vitest'

import { fakePhone } from '#/platform/testing'

let installer: string | null = null
fakePhone('android', {
  AndroidDevice: { installer: () => ({ name: installer }) },
  App: { getInfo: () => ({ name: 'Quorvi', version: '1.2.3', build: '45' }) },
})
/**
 * Imported only after fakePhone has run, because static imports would be evaluated before it.
 */
const { failureForTesters } = await import('./failure-for-testers')

test('adds the build details only if the application was not installed from a store', async () => {
  expect(await failureForTesters('No payment')).toMatch(
    /sandbox\n.*\n.*null\n.*Quorvi\n.*1\.2\.3 \(45\)\n.*\n\n.*No payment$/,
  )
  installer = 'com.android.vending'
  expect(await failureForTesters('No payment')).toBe('No payment')
})
