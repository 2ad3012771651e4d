/*
 * Checks which changes to an otherwise accepted phone make `inspectDevice` report something. The
 * cases start from the build of the browser's device module and override a property, a keyword
 * list or the CPU text. They compare only whether each of the two lists has entries, so the
 * wording of the reasons can change freely.
 */
import { describe, expect, it } from 'vitest'

import { device } from '#/platform/device/browser'

import { inspectDevice, type KeywordLists } from './virtual-device'

// Imports run before this line, so it only helps calls made later, such as `androidBuild` below.
globalThis.localStorage ??= { getItem: () => null } as unknown as Storage
const phone = await device.androidBuild()
/**
 * Contains none of the built-in CPU words, but matches "AARCH64" once both are in lower case.
 */
const cpu = 'Processor : AArch64'

const isSuspicious = (other: Partial<typeof phone>, lists: KeywordLists = {}, cpuInfo = cpu) => {
  const { build, hardware } = inspectDevice({ ...phone, ...other }, cpuInfo, lists)
  return [build.length > 0, hardware.length > 0]
}

describe('inspectDevice', () => {
  // The calls run while this table is built, so an exception in one of them fails the whole file
  // and not a single case.
  it.each<[string, ReturnType<typeof isSuspicious>, [build: boolean, hardware: boolean]]>([
    ['accepts a real phone', isSuspicious({}), [false, false]],
    ['suspects a device that is not physical', isSuspicious({ isPhysicalDevice: false }), [false, true]],
    [
      'suspects a device with a single sensor',
      isSuspicious({ systemFeatures: phone.systemFeatures.slice(0, 1) }),
      [false, true],
    ],
    ['suspects hardware without a name', isSuspicious({ hardware: '' }), [true, false]],
    ['suspects a virtual processor', isSuspicious({}, {}, 'model name : QEMU Virtual CPU'), [false, true]],
    ['suspects a configured processor', isSuspicious({}, { VIRTUAL_CPU_KEYWORD: 'AARCH64' }), [false, true]],
    [
      'finds a keyword as a whole word',
      isSuspicious({ model: 'nox-player' }, { VIRTUAL_KEYWORDS: 'nox' }),
      [true, false],
    ],
    [
      'ignores a keyword inside another word',
      isSuspicious({ model: 'noxplayer nox_x86' }, { VIRTUAL_KEYWORDS: 'nox' }),
      [false, false],
    ],
    ['finds a keyword inside the hardware name', isSuspicious({}, { VIRTUAL_HARDWARE_KEYWORDS: 'r90' }), [true, false]],
    [
      'ignores short and harmless keywords',
      isSuspicious({}, { VIRTUAL_KEYWORDS: 'a1, Release-Keys ,user,' }),
      [false, false],
    ],
  ])('%s', (_, found, expected) => expect(found).toEqual(expected))
})
