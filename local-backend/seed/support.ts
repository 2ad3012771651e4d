/*
 * Seeds the support pages: question categories, one conversation with attachments, and
 * notifications. A small set written by hand goes to one user, who gets the thread and the news.
 * Larger sets, generated in SQL, go to another user, apart from the announcements, which belong to
 * nobody. The conversation is built from the outside in: category, thread, messages, then the
 * files of the first message.
 */
import { readFileSync } from 'node:fs'

import type { Database } from '../server/database'
import { insertRows } from './rows'
import { texts } from './texts'
import { inDays } from './times'
import { users } from './users'

const { rich, admin, longtime } = users

/**
 * Each entry is a code, a label and the question in Korean and English. The position becomes the
 * order number.
 */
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

/**
 * The author is compared as an object, so pass the one from users; a copy with the same id would
 * not count as admin. Days are signed here: -3 is three days ago.
 */
const message = (id: number, author: { id: string }, content: string, days: number) => ({
  id,
  thread_id: 1,
  user_id: author.id,
  content,
  is_admin_message: author === admin,
  created_at: inDays(days),
})

/**
 * The attachments below belong to message 1, so its id must stay.
 */
const messages = [
  message(1, rich, '어제 저녁 8시쯤이에요. 화면을 붙일게요.', -3),
  message(2, admin, '화면 잘 봤어요. 확인하고 있어요.', -2),
]

/** A screenshot and a screen recording that the user attached. */
const screen = `<svg xmlns="http://www.w3.org/2000/svg" width="360" height="640" viewBox="0 0 360 640">
  <rect width="360" height="640" fill="#fff"/><rect width="360" height="90" fill="#ffd0b5"/>
  <rect x="20" y="120" width="320" height="120" rx="16" fill="#fdeef5"/>
  <text x="40" y="170" font-size="20" font-family="sans-serif">코튼캔디</text>
  <text x="40" y="212" font-size="30" font-weight="700" font-family="sans-serif">0</text>
</svg>`
/**
 * Both contents are buffers, so their length counts bytes, which differs from the number of
 * characters in the Korean text of the picture. The film is read when the module loads, from a
 * path relative to this module and not to the working directory.
 */
const files = [
  ['화면.svg', 'image/svg+xml', Buffer.from(screen)],
  ['광고.mp4', 'video/mp4', readFileSync(new URL('../fakes/films/film.mp4', import.meta.url))],
] as const

/**
 * The days are signed and may be fractions: -0.1 is a little over two hours ago.
 */
const news = [
  {
    type: 'vote',
    title: texts('투표가 곧 끝나요', 'A vote ends soon', 'まもなく締め切り', '投票即将结束', '投票即將結束'),
    data: { vote_id: 1 } as object | null,
    days: -0.1,
  },
  {
    type: 'default',
    title: texts(
      '보너스 별사탕이 도착했어요',
      'Bonus candy is here',
      'ボーナスが届きました',
      '奖励糖果已到账',
      '獎勵糖果已入帳',
    ),
    data: null,
    days: -1,
  },
  {
    type: 'post',
    title: texts(
      '내 댓글에 답글이 달렸어요',
      'Somebody has answered your comment',
      'コメントに返信がつきました',
      '有人回复了你的评论',
      '有人回覆了你的留言',
    ),
    data: { post_id: 'post-1' },
    days: -1.5,
  },
  {
    type: 'answer_created',
    title: texts(
      '문의에 답변이 달렸어요',
      'We have answered you',
      'お問い合わせに回答しました',
      '您的咨询已回复',
      '您的諮詢已回覆',
    ),
    data: { question_id: 1 },
    days: -2,
  },
]

/** Several pages of threads and notifications. Some have the same time, to test cursors. */
const manyRows = [
  `insert into qna_threads (id, user_id, category_code, title, status, created_at)
  select 100 + number, $1, 'vote', number || '번째 질문', (array['RECEIVED', 'IN_PROGRESS', 'RESOLVED'])[1 + number % 3],
    date_trunc('day', now()) - number / 3 * interval '1 day' + interval '1 microsecond'
  from generate_series(1, 45) number`,
  `insert into user_notifications (id, user_id, type, title, body, data, is_read, created_at)
  select 100 + number, $1, 'vote', title, title, '{"vote_id": 1}', number % 4 = 0,
    date_trunc('day', now()) - number / 3 * interval '1 day' + number % 2 * interval '1 microsecond'
  from generate_series(1, 30) number,
    lateral (select jsonb_build_object('ko', number || '번째 소식', 'en', 'News ' || number) as title) words`,
  `insert into broadcast_notifications (id, title, body, action_url, created_at)
  select 100 + number, title, title, case when number % 2 = 0 then 'https://tickets.example/dawn-garden' end,
    date_trunc('day', now()) - number * interval '1 day' + number % 2 * interval '1 microsecond'
  from generate_series(1, 15) number,
    lateral (select jsonb_build_object('ko', number || '번째 공지', 'en', 'Announcement ' || number) as title) words`,
]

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
  // The fixed id 1 is repeated in the messages, in the file paths and in the news about the
  // answer.
  const thread = { id: 1, user_id: rich.id, category_code: 'candy', title: '광고를 봤는데 솜사탕이 안 들어왔어요' }
  await insertRows(database, 'qna_threads', [{ ...thread, status: 'IN_PROGRESS', created_at: inDays(-3) }])
  await insertRows(database, 'qna_messages', messages)
  for (const [name, type, content] of files) {
    // The last three letters of the name give the ending, svg or mp4. The Korean name itself is
    // kept in file_name and does not appear in the path.
    const path = `qna/${rich.id}/1/${name === '화면.svg' ? '7d0f4c1b' : '2a9e6c35'}5b8e4f01a3d2c4e6f8091b2d.${name.slice(-3)}`
    // One statement writes the content and its attachment row, so neither can exist without the
    // other. Postgres runs the insert inside the with clause even though nothing reads from it.
    await database.rows(
      `with stored as (insert into storage.objects (bucket_id, name, owner, content_type, content)
        values ('qna_attachments', $1, $2, $3, $4))
      insert into qna_attachments (message_id, file_name, file_path, file_type, file_size) values (1, $5, $1, $3, $6)`,
      [path, rich.id, type, content, name, content.length],
    )
  }

  // The title doubles as the body, since the two columns hold the same text here.
  await insertRows(
    database,
    'user_notifications',
    news.map(({ type, title, data, days }) => ({
      user_id: rich.id,
      type,
      title,
      body: title,
      data,
      created_at: inDays(days),
    })),
  )
  const holidays = texts('연말 투표 일정 안내', 'Voting over the holidays', '年末の投票日程', '年末投票安排')
  await insertRows(database, 'broadcast_notifications', [{ title: holidays, body: holidays, created_at: inDays(-1) }])
  // The order has to match the list above. In the threads, whole-number division gives groups of
  // three the same time: numbers 3, 4 and 5 all lie one day back. In the notifications, 3 and 5
  // tie, while 4 is a microsecond earlier.
  const [threads, notifications, announcements] = manyRows
  // These two statements take the user as their parameter. The announcements have none, and
  // Postgres rejects a parameter that a statement does not use, so they run separately.
  for (const text of [threads!, notifications!]) await database.rows(text, [longtime.id])
  await database.rows(announcements!)
}
