import type { Database } from '../server/database'
import { people } from './people'
import { insertRows } from './rows'
import { texts } from './texts'
import { inDays } from './times'

const { rich, admin } = people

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

export async function seedSupport(database: Database): Promise<void> {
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
