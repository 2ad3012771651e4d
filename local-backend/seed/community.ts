/*
 * Fills the boards with posts, comments, likes, a scrap and an attachment. Builders supply
 * ordinary defaults, and a last argument or a spread turns single rows into special cases such as
 * drafts, deleted or anonymous posts and replies. Two SQL statements add bulk: a post with
 * hundreds of comments and a user with many posts. The rows refer to each other by readable ids
 * such as post-9, so seedCommunity writes boards, then posts, then what hangs on them.
 */
import type { Database } from '../server/database'
import { artists } from './artists'
import { insertRows } from './rows'
import { texts } from './texts'
import { inDays } from './times'
import { users } from './users'

const { rich, rich2, haneul, mika, olivia, longtime } = users

/**
 * The defaults describe an approved board without a creator or special features; the entries below
 * override what differs.
 */
const board = (board_id: string, artist_id: number, name: object, about: string) => ({
  board_id,
  artist_id,
  name,
  description: about,
  features: [] as readonly string[],
  is_official: false,
  status: 'approved',
  creator_id: null as string | null,
  request_message: null as string | null,
  order: 0,
})

// The other artists have no board.
const boards = [
  ...artists.slice(0, 12).map(({ id, name }) => ({
    ...board(`artist-${id}`, id, name, `${name.ko}에게 하고 싶은 말을 나누는 곳`),
    features: ['image', 'link', 'youtube'],
    is_official: true,
  })),
  {
    ...board(
      'harin-covers',
      1,
      texts('하린이 부른 노래들', 'Songs that Harin covered', 'ハリンが歌った曲', '荷璘翻唱合集'),
      '커버곡 정리와 감상',
    ),
    features: ['image', 'link', 'youtube', 'attachment'],
    creator_id: rich.id,
    request_message: '커버곡만 모아 볼 곳이 있으면 좋겠어요.',
    order: 1,
  },
  {
    ...board(
      'harin-letters',
      1,
      texts('하린에게 쓰는 편지', 'Letters to Harin', 'ハリンへの手紙', '写给荷璘的信', '寫給荷璘的信'),
      '사진 없이 글로만',
    ),
    order: 2,
  },
  {
    ...board(
      'isol-wish',
      3,
      texts('이솔 산책 기록', 'Walks with Isol', 'イソルの散歩記録', '伊率散步记录', '伊率散步記錄'),
      '산책길 사진 모음',
    ),
    status: 'pending',
    creator_id: rich.id,
    request_message: '산책 사진을 모으고 싶어요.',
  },
]

type User = (typeof users)[keyof typeof users]

/**
 * The id also sets age and views: post 5 is four days old and has 40 + 85 = 125 views, so a higher
 * id means an older post. `changes` is spread last and can replace any column, as post 8 does with
 * its content.
 */
const post = (id: number, boardId: string, author: User, title: string, body: string, changes: object = {}) => ({
  post_id: `post-${id}`,
  board_id: boardId,
  user_id: author.id,
  title,
  content: [{ insert: `${body}\n` }] as object[],
  is_anonymous: false,
  is_temporary: false,
  view_count: 40 + id * 17,
  created_at: inDays(-id * 0.8),
  deleted_at: null as string | null,
  ...changes,
})

/**
 * Covers the kinds of content in one post: plain and styled text, an image, a link and a video.
 * The link is a JSON string within the object, not a nested object.
 */
const guide = [
  { insert: '서울 공연 가는 길', attributes: { bold: true } },
  { insert: '을 정리했어요. 굽은 길은 ' },
  { insert: '천천히', attributes: { italic: true } },
  { insert: ', 표는 ' },
  { insert: '미리', attributes: { underline: true } },
  { insert: ' 챙기세요.\n' },
  { insert: { image: 'reward/31.svg' } },
  { insert: '\n예매는 여기서 해요.\n' },
  { insert: { link: JSON.stringify({ name: null, url: 'https://tickets.example/dawn-garden' }) } },
  { insert: '\n작년 무대도 같이 봐요.\n' },
  { insert: { youtube: 'https://youtu.be/quorvi-04' } },
  { insert: '\n' },
]

/**
 * The gaps between the ids keep the groups apart: 1 to 11 are individual cases, 20 to 24 and 30 to
 * 32 come from lists. Of the listed ones, post 22 is anonymous.
 */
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
  post(5, 'artist-3', rich, '작업실 영상에 나온 화분 이름', '잎이 동그란 그 화분, 혹시 아시는 분 계세요?', {
    is_anonymous: true,
  }),
  post(6, 'artist-4', rich2, '첫 줄 예매 성공 후기', '세 번 만에 됐어요. 새로고침은 한 번만 하세요.'),
  post(7, 'harin-covers', rich, '커버곡 목록 정리 (12월)', '이번 달에 부른 노래가 벌써 네 곡이에요.'),
  post(8, 'artist-1', haneul, '첫 공연 가시는 분들께', '', { content: guide }),
  post(
    9,
    'artist-1',
    rich2,
    '오늘의 한마디 이어 쓰기',
    '하린에게 한 문장씩 남겨 주세요. 500개가 넘으면 책으로 묶을게요.',
  ),
  post(10, 'artist-1', haneul, '이제 없는 글', '지워진 글입니다.', { deleted_at: inDays(-1) }),
  post(11, 'artist-1', rich, '아직 쓰는 중', '겨울 노래 다섯 곡을 고르는 중이에요.', { is_temporary: true }),
  ...['굿즈 교환해요', '응원봉 건전지 팁', '버스 광고 봤어요', '오늘 라디오 들으신 분', '가사 필사 모임'].map(
    (title, at) =>
      post(20 + at, 'artist-1', [mika, olivia, haneul][at % 3]!, title, '댓글로 이야기 나눠요.', {
        is_anonymous: at === 2,
      }),
  ),
  ...['팬아트 두 장', '첫 팬미팅 기억', '목소리 변화 정리'].map((title, at) =>
    post(30 + at, 'artist-1', longtime, title, '천천히 읽어 주세요.'),
  ),
]

const file = 'post/attachments/5f0c1e9a7b3d4c2e8a6f9d1b2c3e4f50.txt'
const song = '첫눈 (원곡: 겨울바다)\n늦은 편지\n창가에서\n다시, 봄\n'

/**
 * Comments belong to post-1, which is 0.8 days old, and follow it by about 14 minutes per id, so a
 * higher id is a later comment. The text is stored under its locale.
 */
const comment = (id: number, author: User, locale: string, text: string, changes: object = {}) => ({
  comment_id: `comment-${id}`,
  post_id: 'post-1',
  parent_comment_id: null as string | null,
  user_id: author.id,
  locale,
  content: { [locale]: text },
  created_at: inDays(-0.8 + id * 0.01),
  deleted_at: null as string | null,
  ...changes,
})

/**
 * The order and the number matter. The SQL for the 500 comments picks authors with 1 + number % 5
 * from this list, and a shorter one would yield null users. The author of comment-1 is not among
 * them, and all five like that comment.
 */
const fans = [haneul, mika, olivia, rich2, longtime]

/**
 * Ids 6 to 19 are top-level comments and 20 to 25 are replies, four to comment-3 and two to
 * comment-6. Parents come before their replies in the list.
 */
const comments = [
  comment(1, rich, 'ko', '마지막에 웃는 것까지 완벽했어요.'),
  comment(2, haneul, 'ko', '맞아요, 그 표정 때문에 다시 봤어요.', { parent_comment_id: 'comment-1' }),
  comment(3, olivia, 'en', 'Voted from Lisbon!'),
  comment(4, mika, 'ja', '日本からも投票しました！'),
  comment(5, rich2, 'ko', '이 댓글은 지워졌어요.', { deleted_at: inDays(-0.2) }),
  ...Array.from({ length: 14 }, (_, at) =>
    comment(6 + at, fans[at % fans.length]!, 'ko', `${at + 1}번째로 다시 듣는 중이에요.`),
  ),
  ...Array.from({ length: 6 }, (_, at) =>
    comment(20 + at, fans[at % fans.length]!, 'ko', '저도요!', { parent_comment_id: `comment-${at < 4 ? 3 : 6}` }),
  ),
]

/**
 * Picked with number % 7 % 5, so there must be five. The 7 keeps the texts out of step with the
 * authors, who repeat every five comments; with % 5 alone, each author would say one sentence over
 * and over. Remainders 5 and 6 wrap around, so the first two sentences appear about twice as often
 * as the others.
 */
const sentences = [
  '겨울마다 네 노래로 시작해.',
  '무대 위의 너는 언제나 제일 편안해 보여.',
  '늦게 알아서 미안해. 오래 볼게.',
  '오늘도 잘 자고, 내일도 노래해 줘.',
  '네 덕분에 퇴근길이 짧아졌어. 이어폰 한쪽은 언제나 네 자리야. 비 오는 날엔 조금 더 크게 듣고, 눈 오는 날엔 창문을 조금 열어 둘게.',
]

/** 500 comments on one post. */
const manyComments = `
  insert into comments (comment_id, post_id, user_id, locale, content, created_at)
  select 'line-' || number, 'post-9', ($1::uuid[])[1 + number % 5], 'ko',
    jsonb_build_object('ko', ($2::text[])[1 + number % 7 % 5]), now() - (510 - number) * interval '10 minutes'
  from generate_series(1, 500) number;`
/** Sixty posts of one user. */
const manyPosts = `
  insert into posts (post_id, board_id, user_id, title, content, created_at)
  select 'diary-' || number, 'artist-' || (2 + number % 8), $1, number || '번째 관람 일기',
    '[{"insert": "오늘도 좋았다.\\n"}]', now() - (60 - number) * interval '3 days'
  from generate_series(1, 60) number`

export async function seedCommunity(database: Database): Promise<void> {
  await insertRows(database, 'boards', boards)
  await insertRows(database, 'posts', posts)
  await insertRows(database, 'comments', comments)
  // The oldest of these comments is 509 * 10 minutes old, about three and a half days, and so
  // younger than post-9 with its 7.2 days.
  await database.rows(manyComments, [fans.map(({ id }) => id), sentences])
  // The boards run from artist-2 to artist-9, which lie within the twelve official ones. The
  // oldest post is 177 days old.
  await database.rows(manyPosts, [longtime.id])
  await insertRows(
    database,
    'comment_likes',
    fans.map(({ id }) => ({ comment_id: 'comment-1', user_id: id })),
  )
  await insertRows(database, 'post_scraps', [{ post_id: 'post-6', user_id: rich.id }])
  // Stores the bytes under the path that the attachment row below refers to; the row alone would
  // leave nothing to download.
  await database.rows('insert into fakes.objects values ($1, $2, $3)', [file, 'text/plain', Buffer.from(song)])
  // Post 7 is on the one board that lists attachments among its features. The size is counted in
  // bytes, since a Korean letter takes three in UTF-8 and the string's length would be too small.
  await insertRows(database, 'post_attachments', [
    {
      post_id: 'post-7',
      file_name: '커버곡 목록.txt',
      file_path: file,
      file_type: 'text/plain',
      file_size: Buffer.byteLength(song),
    },
  ])
}
