/*
 * Seeds yearly fortunes of artists and compatibility readings of two users. The fortunes go in
 * twice, in Korean into the main table and in English into the table of translations. The readings
 * are inserted as plain results first, and storeReading then runs for the scored ones in both
 * languages. Users and artists are referred to by id, so their seeds come earlier.
 */
import { storeReading } from '../functions/readings/store'
import type { Database } from '../server/database'
import { insertRows } from './rows'
import { inDays } from './times'
import { users } from './users'

/**
 * Counts from zero, while the stored month runs from 1 to 12.
 */
const month = (at: number, korean: boolean) => ({
  month: at + 1,
  honor: korean ? '먼저 알아봐 주는 사람이 생깁니다.' : 'Somebody notices you first.',
  career: korean ? '서두르지 않을수록 멀리 갑니다.' : 'The less you hurry, the further you get.',
  health: korean ? '잠을 한 시간 더 주세요.' : 'Give yourself another hour of sleep.',
  summary: korean ? `${at + 1}월은 작은 약속이 큰 무대가 됩니다.` : 'A small promise becomes a large stage.',
})

/**
 * Both languages return the same keys, because these become the columns of two tables. Translate
 * the lucky numbers as they are: they match in both.
 */
const fortune = (korean: boolean) => ({
  overall_luck: korean
    ? '겨울에 심은 목소리가 봄에 길을 냅니다. 새로운 사람보다 오래된 노래에서 기회가 옵니다.'
    : 'The voice planted in winter opens a road in spring. Chances come from old songs rather than new people.',
  monthly_fortunes: Array.from({ length: 12 }, (_, at) => month(at, korean)),
  aspects: korean
    ? {
        honor: '이름이 멀리까지 들립니다.',
        career: '가을에 큰 무대가 있습니다.',
        health: '목을 아끼면 한 해가 편합니다.',
        finances: '작게 들어와 오래 머뭅니다.',
        relationships: '오래된 친구가 답을 줍니다.',
      }
    : {
        honor: 'Your name is heard far away.',
        career: 'A large stage waits in autumn.',
        health: 'Spare your voice and the year is easy.',
        finances: 'Little comes in, and it stays.',
        relationships: 'An old friend has the answer.',
      },
  lucky: korean
    ? { days: ['수요일', '토요일'], colors: ['보라', '살구'], numbers: [3, 14], directions: ['동쪽'] }
    : { days: ['Wednesday', 'Saturday'], colors: ['violet', 'apricot'], numbers: [3, 14], directions: ['east'] },
  advice: korean ? ['고마운 사람에게 먼저 연락하세요.'] : ['Call the person you are thankful to.'],
})

/**
 * A completed reading by default; changes come last and win. Their type is a plain object, so the
 * compiler does not notice a misspelt column, and insertRows would drop it silently.
 */
const reading = (owner: { id: string }, id: string, artist_id: number, changes: object = {}) => ({
  id,
  user_id: owner.id,
  artist_id,
  user_birth_date: '2001-05-04',
  user_birth_time: '4' as string | null,
  gender: 'female',
  status: 'completed',
  error_message: null as string | null,
  score: 87 as number | null,
  is_ads: true,
  is_paid: false,
  created_at: inDays(-5),
  completed_at: inDays(-5) as string | null,
  ...changes,
})
/**
 * Shared by the pending and the failed reading. The null score is also what keeps them out of the
 * loop in seedReadings.
 */
const unfinished = { score: null, is_ads: false, completed_at: null }

/**
 * The generated ones have ids from reading-10 to reading-34, scores from 50 to 98 and ages from 10
 * to 34 days. Artists repeat after twelve, so reading-22 is about artist 1 again.
 */
const readings = [
  reading(users.rich, 'reading-1', 1, { is_paid: true }),
  reading(users.rich, 'reading-2', 2, { ...unfinished, status: 'pending', created_at: inDays(-0.1) }),
  reading(users.rich, 'reading-3', 3, { ...unfinished, status: 'error', error_message: 'Failed after 3 attempts' }),
  reading(users.rich, 'reading-4', 4, { score: 100, user_birth_time: null, created_at: inDays(-9) }),
  ...Array.from({ length: 25 }, (_, at) =>
    reading(users.longtime, `reading-${10 + at}`, 1 + (at % 12), { score: 50 + at * 2, created_at: inDays(-10 - at) }),
  ),
]

export async function seedReadings(database: Database): Promise<void> {
  const years = [new Date().getFullYear(), new Date().getFullYear() + 1]
  // Two years with three artists each make six pairs, used for both tables so that every
  // translation has its Korean row.
  const base = years.flatMap((year) => [1, 2, 3].map((artist_id) => ({ artist_id, year })))
  await insertRows(
    database,
    'fortune_telling',
    base.map((row) => ({ ...row, ...fortune(true) })),
  )
  await insertRows(
    database,
    'fortune_telling_i18n',
    base.map((row) => ({ ...row, language: 'en', ...fortune(false) })),
  )

  await insertRows(database, 'goonghap_results', readings)
  // Of the 29 readings, two have no score and one is left out by its id, which leaves 26. The
  // check is for null, so a score of 0 would still get its texts.
  for (const { id, score } of readings) {
    // The last reading is completed but has no texts.
    if (score === null || id === 'reading-34') continue
    for (const language of ['ko', 'en']) await storeReading(database, id, language, score)
  }
}
