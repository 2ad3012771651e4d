/*
 * Looks for signs of an emulator in the Android build properties and the CPU text. `inspectDevice`
 * lowercases the texts, splits the configured keywords with `words` and turns the matches into
 * reasons. General keywords must match a whole word in the joined properties, while those for
 * hardware, manufacturer and CPU may also match inside a longer word. No state is kept between
 * calls.
 */
import type { AndroidBuild } from '#/platform/device'

/** Keys of the remote configuration. Each holds comma-separated keywords. */
export const keywordKeys = [
  'VIRTUAL_KEYWORDS',
  'VIRTUAL_BLUESTACK_KEWORDS',
  'VIRTUAL_HARDWARE_KEYWORDS',
  'VIRTUAL_MANUFACTURER_KEYWORDS',
  'VIRTUAL_CPU_KEYWORD',
] as const

export type KeywordLists = Partial<Record<(typeof keywordKeys)[number], string>>

/** The reasons why a device counts as an emulator. Both lists are empty for a real one. */
export interface Suspicions {
  /**
   * Also holds a suspicious hardware name. The other list is about sensors and the CPU.
   */
  readonly build: readonly string[]
  readonly hardware: readonly string[]
}

/** Words in the build properties of real phones. */
const harmless = 'cloud user release samsung android google system service phone release-keys'.split(' ')

/**
 * "a1, Release-Keys ,nox," gives only "nox": "a1" is too short, "release-keys" is harmless and the
 * last entry is empty. An empty keyword must not get through, because `includes('')` is true for
 * every text.
 */
const words = (list = '') =>
  list
    .split(',')
    .map((word) => word.trim().toLowerCase())
    .filter((word) => word.length >= 3 && !harmless.includes(word))

/** Matches whole words only: "nox" is in "nox-player", but not in "equinox". */
function hasWord(text: string, word: string): boolean {
  const escaped = word.replaceAll(/[^\w\s]/g, String.raw`\$&`)
  // Expects both in lower case. An underscore counts as part of a word, so "nox" is not found in
  // "nox_x86".
  return new RegExp(`(?<![a-z0-9_])${escaped}(?![a-z0-9_])`).test(text)
}

function textOf(build: AndroidBuild): string {
  const { manufacturer, model, brand, fingerprint, product, device, hardware, host, board, bootloader } = build
  const names = [manufacturer, model, brand, fingerprint, product, device, hardware, host, board, bootloader]
  const versions = [build.display, build.id, build.tags, build.type]
  const processors = [build.supported32BitAbis.join(' '), build.supported64BitAbis.join(' ')]
  // Lets one keyword name a combination, such as brand, manufacturer and model joined by
  // underscores.
  const compounds = [`${host}_${product}_${device}`, `${brand}_${manufacturer}_${model}`]
  return [...names, ...versions, ...processors, ...compounds].join('\n').toLowerCase()
}

const sensors = ['sensor.accelerometer', 'sensor.gyroscope', 'sensor.compass', 'touchscreen']

function hasSensors({ isPhysicalDevice, systemFeatures }: AndroidBuild): boolean {
  const found = sensors.filter((sensor) => systemFeatures.includes(`android.hardware.${sensor}`))
  // One sensor of the four is too few, and a device that is not physical fails whatever it lists.
  return isPhysicalDevice && found.length >= 2
}

export function inspectDevice(build: AndroidBuild, cpuInfo: string, lists: KeywordLists): Suspicions {
  const text = textOf(build)
  const hardware = build.hardware.toLowerCase()
  const manufacturer = build.manufacturer.toLowerCase()
  const cpu = cpuInfo.toLowerCase()
  const manufacturers = words(lists.VIRTUAL_MANUFACTURER_KEYWORDS).filter((word) => manufacturer.includes(word))
  // An empty hardware name is suspicious by itself: it yields "-" as its match, so the filter
  // below keeps the reason.
  const found: readonly (readonly [string, readonly string[]])[] = [
    ['가상 머신 키워드 발견', words(lists.VIRTUAL_KEYWORDS).filter((word) => hasWord(text, word))],
    ['블루스택스 키워드 발견', words(lists.VIRTUAL_BLUESTACK_KEWORDS).filter((word) => hasWord(text, word))],
    [
      '의심스러운 하드웨어',
      hardware ? words(lists.VIRTUAL_HARDWARE_KEYWORDS).filter((word) => hardware.includes(word)) : ['-'],
    ],
    ['의심스러운 제조사', manufacturers],
  ]
  // The three fixed words apply even without a configured list.
  const isVirtualCpu = [...words(lists.VIRTUAL_CPU_KEYWORD), 'hypervisor', 'virtual', 'qemu'].some((word) =>
    cpu.includes(word),
  )
  // A matching manufacturer adds two entries to `build`: the keywords found and a general
  // mismatch.
  return {
    build: found
      .filter(([, matches]) => matches.length > 0)
      .map(([reason, matches]) => `${reason}: ${matches.join(', ')}`)
      .concat(manufacturers.length > 0 ? '제조사 정보 불일치' : []),
    hardware: [...(hasSensors(build) ? [] : ['센서 없음']), ...(isVirtualCpu ? ['가상화 관련 CPU 정보 발견'] : [])],
  }
}
