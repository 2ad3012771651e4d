import type { Database } from '../server/database'
import { people } from './people'
import { insertRows } from './rows'
import { inDays } from './times'

const month = (at: number, korean: boolean) => ({
  month: at + 1,
  honor: korean ? '먼저 알아봐 주는 사람이 생깁니다.' : 'Somebody notices you first.',
  career: korean ? '서두르지 않을수록 멀리 갑니다.' : 'The less you hurry, the further you get.',
  health: korean ? '잠을 한 시간 더 주세요.' : 'Give yourself another hour of sleep.',
  summary: korean ? `${at + 1}월은 작은 약속이 큰 무대가 됩니다.` : 'A small promise becomes a large stage.',
})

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

const reading = (korean: boolean) => ({
  score: 87,
  goonghap_summary: korean ? '말이 없어도 박자가 맞는 사이' : 'In time with each other, even without words',
  details: {
    style: korean
      ? { idol_style: '조용히 챙기는 사람', user_style: '먼저 웃는 사람', couple_style: '산책이 길어지는 둘' }
      : { idol_style: 'Cares quietly', user_style: 'Smiles first', couple_style: 'Two whose walks get longer' },
    activities: korean
      ? { recommended: ['밤 산책', '노래 한 곡 나눠 듣기'], description: '말보다 같이 듣는 시간이 좋습니다.' }
      : { recommended: ['A night walk', 'One song, two earphones'], description: 'Listening together says more.' },
  },
  tips: korean ? ['약속은 저녁으로 잡으세요.'] : ['Meet in the evening.'],
})

export async function seedReadings(database: Database): Promise<void> {
  const years = [new Date().getFullYear(), new Date().getFullYear() + 1]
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

  const asked = { user_id: people.rich.id, user_birth_date: '2001-05-04', user_birth_time: '4', gender: 'female' }
  const done = { artist_id: 1, status: 'completed', is_ads: true, created_at: inDays(-5), completed_at: inDays(-5) }
  await insertRows(database, 'goonghap_results', [
    { id: 'reading-1', is_paid: true, ...asked, ...done, ...reading(true) },
  ])
  const results = [
    { language: 'ko', score_title: '천생연분', ...reading(true) },
    { language: 'en', score_title: 'Made for each other', ...reading(false) },
  ]
  await insertRows(
    database,
    'goonghap_results_i18n',
    results.map((result) => ({ goonghap_id: 'reading-1', ...result })),
  )
}
