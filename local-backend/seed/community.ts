import type { Database } from '../server/database'
import { artists } from './artists'
import { people } from './people'
import { insertRows } from './rows'
import { texts } from './texts'
import { inDays } from './times'

const { rich, rich2, haneul, mika, olivia, admin } = people

const boards = [
  ...artists.slice(0, 12).map(({ id, name }) => ({
    board_id: `artist-${id}`,
    artist_id: id,
    name,
    description: `${name.ko}에게 하고 싶은 말을 나누는 곳`,
    is_official: true,
    status: 'approved',
    creator_id: null as string | null,
    request_message: null as string | null,
  })),
  {
    board_id: 'harin-covers',
    artist_id: 1,
    name: texts('하린이 부른 노래들', 'Songs that Harin covered', 'ハリンが歌った曲', '荷璘翻唱合集', '荷璘翻唱合集'),
    description: '커버곡 정리와 감상',
    is_official: false,
    status: 'approved',
    creator_id: rich.id,
    request_message: '커버곡만 모아 볼 곳이 있으면 좋겠어요.',
  },
  {
    board_id: 'isol-wish',
    artist_id: 3,
    name: texts('이솔 산책 기록', 'Walks with Isol', 'イソルの散歩記録', '伊率散步记录', '伊率散步記錄'),
    description: '산책길 사진 모음',
    is_official: false,
    status: 'pending',
    creator_id: rich.id,
    request_message: '산책 사진을 모으고 싶어요.',
  },
]

type Person = (typeof people)[keyof typeof people]

const post = (id: number, board: string, author: Person, title: string, body: string, anonymous = false) => ({
  post_id: `post-${id}`,
  board_id: board,
  user_id: author.id,
  title,
  content: [{ insert: `${body}\n` }],
  is_anonymous: anonymous,
  view_count: 40 + id * 17,
  reply_count: id === 1 ? 3 : 0,
  created_at: inDays(-id * 0.8),
})

const posts = [
  post(
    1,
    'artist-1',
    haneul,
    '첫눈 무대 마지막 소절 들으신 분',
    '숨소리까지 다 들렸어요. 오늘 투표는 여기에 다 걸었습니다.',
  ),
  post(2, 'artist-1', mika, '日本からも応援しています', '来月のソウル公演に行きます。おすすめの場所はありますか？'),
  post(3, 'artist-1', rich, '지하철 광고 문구 같이 골라요', '"겨울이 오면 네 목소리가 먼저 온다" 어때요?'),
  post(4, 'artist-2', olivia, 'The letter he read on Friday', 'I have watched it five times and still cry at the end.'),
  post(5, 'artist-3', rich, '작업실 영상에 나온 화분 이름', '잎이 동그란 그 화분, 혹시 아시는 분 계세요?', true),
  post(6, 'artist-4', rich2, '첫 줄 예매 성공 후기', '세 번 만에 됐어요. 새로고침은 한 번만 하세요.'),
  post(7, 'harin-covers', rich, '커버곡 목록 정리 (12월)', '이번 달에 부른 노래가 벌써 네 곡이에요.'),
]

const comment = (id: number, author: Person, locale: string, text: string, parent: string | null = null) => ({
  comment_id: `comment-${id}`,
  post_id: 'post-1',
  parent_comment_id: parent,
  user_id: author.id,
  locale,
  content: { [locale]: text },
  likes: 6 - id,
  replies: id === 1 ? 1 : 0,
  created_at: inDays(-0.8 + id * 0.1),
})

const comments = [
  comment(1, rich, 'ko', '마지막에 웃는 것까지 완벽했어요.'),
  comment(2, haneul, 'ko', '맞아요, 그 표정 때문에 다시 봤어요.', 'comment-1'),
  comment(3, olivia, 'en', 'Voted from Lisbon!'),
]

const categories = [
  [
    'candy',
    texts('캔디', 'Candy', 'キャンディ', '糖果'),
    '언제, 어떤 캔디에 문제가 있었나요?',
    'Which candy, and when?',
  ],
  ['vote', texts('투표', 'Voting', '投票', '投票'), '어떤 투표였나요?', 'Which vote was it?'],
  ['account', texts('계정', 'Account', 'アカウント', '账号', '帳號'), '어떤 도움이 필요한가요?', 'How can we help?'],
] as const

const news = [
  [
    texts('투표가 곧 끝나요', 'A vote ends soon', 'まもなく締め切り', '投票即将结束', '投票即將結束'),
    '/vote/detail/1',
    -0.1,
  ],
  [
    texts(
      '보너스 별사탕이 도착했어요',
      'Bonus candy is here',
      'ボーナスが届きました',
      '奖励糖果已到账',
      '獎勵糖果已入帳',
    ),
    null,
    -1,
  ],
  [
    texts(
      '문의에 답변이 달렸어요',
      'We have answered you',
      'お問い合わせに回答しました',
      '您的咨询已回复',
      '您的諮詢已回覆',
    ),
    '/qna/1',
    -2,
  ],
] as const

export async function seedCommunity(database: Database): Promise<void> {
  await insertRows(database, 'boards', boards)
  await insertRows(database, 'posts', posts)
  await insertRows(database, 'comments', comments)
  await insertRows(database, 'post_scraps', [{ post_id: 'post-6', user_id: rich.id }])

  await insertRows(
    database,
    'qna_categories',
    categories.map(([code, label, ko, en], at) => ({
      code,
      label,
      question_template: { ko, en },
      order_number: at,
    })),
  )
  const thread = { id: 1, user_id: rich.id, category_code: 'candy', title: '광고를 봤는데 솜사탕이 안 들어왔어요' }
  await insertRows(database, 'qna_threads', [{ ...thread, status: 'IN_PROGRESS', created_at: inDays(-3) }])
  await insertRows(database, 'qna_messages', [
    {
      thread_id: 1,
      user_id: rich.id,
      content: '어제 저녁 8시쯤이에요.',
      is_admin_message: false,
      created_at: inDays(-3),
    },
    { thread_id: 1, user_id: admin.id, content: '확인하고 있어요.', is_admin_message: true, created_at: inDays(-2) },
  ])
  await insertRows(
    database,
    'user_notifications',
    news.map(([title, action_url, days]) => ({
      user_id: rich.id,
      title,
      body: title,
      action_url,
      created_at: inDays(days),
    })),
  )
  const holidays = texts('연말 투표 일정 안내', 'Voting over the holidays', '年末の投票日程', '年末投票安排')
  await insertRows(database, 'broadcast_notifications', [{ title: holidays, body: holidays, created_at: inDays(-1) }])
}
