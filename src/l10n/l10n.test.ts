/*
 * Checks the texts of each kind of locale code, the Korean particles, the fallbacks of language
 * maps, and the format of numbers and times. `setLanguage` changes one locale for the whole
 * module, so a test that depends on the current language sets it first.
 */
import { afterEach, describe, expect, test, vi } from 'vitest'

import {
  currentLocale,
  formatCount,
  formatDecimal,
  formatTimeAgo,
  getLocaleTextFromJson,
  getLocalizedText,
  getLocalizedTextOrDefault,
  normalizeLanguageKey,
  setLanguage,
  texts,
  timezoneAbbreviation,
} from '#/l10n'

import { withParticle } from './particles'
import { loadLanguage } from './texts'

describe('texts', () => {
  // The codes cover the lookup: `zh_HK` has no texts of its own and falls back to `zh`, `zh-TW`
  // has a hyphen, and `in` is the outdated code for `id`. The Korean bonus text leaves out the
  // amount.
  test.each([
    ['ko', '저장', '3분 전', 'a.mp4 파일은 10MB 크기를 초과할 수 없습니다.', '+보너스 스타캔디 획득'],
    ['en', 'Save', '3 minutes ago', 'a.mp4 exceeds the 10MB size limit.', '+1200 Bonus Star Candy'],
    ['vi', 'Lưu', '3 phút trước', 'a.mp4 vượt quá giới hạn kích thước 10MB.', '+Kẹo Sao Thưởng 1200'],
    ['zh_HK', '保存', '3 分钟前', 'a.mp4 文件大小不能超过 10MB。', '+奖励星星糖 1200'],
    ['zh-TW', '儲存', '3 分鐘前', 'a.mp4 檔案大小不能超過 10MB。', '+獎勵星星糖 1200'],
    ['in_ID', 'Simpan', '3 menit lalu', 'a.mp4 melebihi batas 10 MB.', '+Permen Bintang Bonus 1200'],
  ])('%s', async (locale, ...expected) => {
    // Leaves the current language alone, so the rows do not affect each other.
    const t = await loadLanguage(locale)
    expect([t.save, t.minutesAgo(3), t.fileTooLarge('a.mp4', 10), t.bonusCandyEarned(1200)]).toEqual(expected)
  })

  test('a Korean particle depends on the pronunciation of the name', async () => {
    const t = await loadLanguage('ko')
    // "24" is judged by its last digit, 4, read as 사, which ends in a vowel. Brackets and symbols
    // at the end are skipped, and an empty name counts as ending in a vowel.
    const names = ['도윤재', '서하린', 'LUMINA', 'Taemin', 'Minhyuk', '24', '이음 (Ieum)', '새봄 ♥', '']
    expect(names.map((name) => t.wantToKnowScore(name).split(' 나의')[0])).toEqual([
      '도윤재와',
      '서하린과',
      'LUMINA와',
      'Taemin과',
      'Minhyuk과',
      '24와',
      '이음 (Ieum)과',
      '새봄 ♥과',
      '와',
    ])
    // 서울 ends in ㄹ, which takes 로 like a vowel does. This exception applies only to the pair 으로/로.
    expect(['서울', '부산', '제주'].map((place) => withParticle(place, '으로', '로'))).toEqual([
      '서울로',
      '부산으로',
      '제주로',
    ])
  })

  test('rejects a language without texts and keeps the current one', async () => {
    await setLanguage('ko')
    // The code is checked before anything is stored, so the failed call does not disturb the
    // current language.
    await expect(setLanguage('fr')).rejects.toThrow('"fr"')
    expect([currentLocale(), texts().save]).toEqual(['ko', '저장'])
  })

  test('the last of two concurrent changes wins', async () => {
    // Both calls record their locale before either has loaded. The first then finds "en" requested
    // and gives up, whichever finishes first.
    await Promise.all([setLanguage('zh_TW'), setLanguage('en')])
    expect([currentLocale(), texts().save]).toEqual(['en', 'Save'])
  })
})

test('language maps', async () => {
  const name = { ko: '미나', en: 'Mina', zh: '米娜', 'zh-TW': '米娜娜', bn: 'মিনা' }
  await setLanguage('bn_BD')
  expect(getLocaleTextFromJson(name)).toBe('মিনা')
  await setLanguage('zh_TW')
  // The first function reduces `zh_TW` to "zh", the second looks under "zh-TW".
  expect([getLocaleTextFromJson(name), getLocalizedText(name)]).toEqual(['米娜', '米娜娜'])
  expect(getLocaleTextFromJson({ en: 'Mina', zh_CN: '米娜' })).toBe('米娜')
  expect([getLocaleTextFromJson(name, 'ja'), getLocaleTextFromJson({ ko: '미나' }, 'ja')]).toEqual(['Mina', ''])
  expect(getLocaleTextFromJson(null)).toBe('')
  // A blank name counts as missing. The final fallback is in the current language, `zh_TW`, not in
  // the requested "ja".
  expect(
    [{ vi: 'Mi Na' }, { ja: ' ', ko: '미나' }, { ja: ' ' }, {}].map((map) => getLocalizedTextOrDefault(map, 'ja')),
  ).toEqual(['Mi Na', '미나', '未知的藝人', '未知的藝人'])
  expect(['zh_TW', 'zh-tw', 'zh_CN', 'bn_BD', 'fil'].map(normalizeLanguageKey)).toEqual([
    'zh-TW',
    'zh-TW',
    'zh',
    'bn',
    'fil',
  ])
})

describe('numbers and times', () => {
  afterEach(() => void vi.useRealTimers())

  test('counts and decimals have the separators of the language', async () => {
    await setLanguage('ko')
    expect([0, 1234567n, '-1200'].map(formatCount)).toEqual(['0', '1,234,567', '-1,200'])
    expect(() => formatCount('1.5')).toThrow(SyntaxError)
    expect(formatDecimal(12.345, 1)).toBe('12.3')
    await setLanguage('vi')
    expect([formatCount(1234567), formatDecimal(12.345, 1)]).toEqual(['1.234.567', '12,3'])
  })

  test('the age of a time has its largest whole unit', async () => {
    await setLanguage('en')
    vi.useFakeTimers({ now: 1_700_000_000_000 })
    // In seconds; a negative age lies in the future. 86,399 is one second short of a day and so
    // gives 23 whole hours.
    const ages = [-60, 59, 60, 3599, 3600, 86_399, 172_800]
    const ago = (seconds: number) => formatTimeAgo({ micros: (1_700_000_000 - seconds) * 1_000_000, isUtc: true })
    expect(ages.map(ago)).toEqual([
      'Just a moment ago',
      'Just a moment ago',
      '1 minute ago',
      '59 minutes ago',
      '1 hour ago',
      '23 hours ago',
      '2 days ago',
    ])
  })

  // London appears twice because the label depends on the offset as well as the zone.
  test.each([
    ['Asia/Seoul', 540, 'KST'],
    ['UTC', 0, 'UTC'],
    ['Asia/Colombo', 330, 'GMT+5:30'],
    ['America/St_Johns', -210, 'GMT-3:30'],
    ['Europe/London', 0, 'GMT'],
    ['Europe/London', 60, 'GMT+1'],
  ])('the abbreviation of %s at a UTC offset of %i minutes', (zone, offset, label) =>
    expect(timezoneAbbreviation(offset, zone)).toBe(label),
  )
})
