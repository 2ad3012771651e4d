import { describe, expect, it } from 'vitest'

import { device } from '#/platform/device/browser'

import { inspectDevice, type KeywordLists } from './virtual-device'

globalThis.localStorage ??= { getItem: () => null } as unknown as Storage
const phone = await device.androidBuild()
const cpu = 'Processor : AArch64'

const isSuspicious = (other: Partial<typeof phone>, lists: KeywordLists = {}, cpuInfo = cpu) => {
  const { build, hardware } = inspectDevice({ ...phone, ...other }, cpuInfo, lists)
  return [build.length > 0, hardware.length > 0]
}

describe('an emulator is known by', () => {
  it.each<[string, ReturnType<typeof isSuspicious>, [build: boolean, hardware: boolean]]>([
    ['nothing, when it is a phone', isSuspicious({}), [false, false]],
    ['not being a thing', isSuspicious({ isPhysicalDevice: false }), [false, true]],
    ['a single sensor', isSuspicious({ systemFeatures: phone.systemFeatures.slice(0, 1) }), [false, true]],
    ['hardware without a name', isSuspicious({ hardware: '' }), [true, false]],
    ['its processor', isSuspicious({}, {}, 'model name : QEMU Virtual CPU'), [false, true]],
    ['a configured processor', isSuspicious({}, { VIRTUAL_CPU_KEYWORD: 'AARCH64' }), [false, true]],
    ['a whole word', isSuspicious({ model: 'nox-player' }, { VIRTUAL_KEYWORDS: 'nox' }), [true, false]],
    ['no part of a word', isSuspicious({ model: 'noxplayer nox_x86' }, { VIRTUAL_KEYWORDS: 'nox' }), [false, false]],
    ['part of its hardware', isSuspicious({}, { VIRTUAL_HARDWARE_KEYWORDS: 'r90' }), [true, false]],
    ['no short or harmless word', isSuspicious({}, { VIRTUAL_KEYWORDS: 'a1, Release-Keys ,user,' }), [false, false]],
  ])('%s', (_, found, expected) => expect(found).toEqual(expected))
})
