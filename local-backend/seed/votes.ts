/*
 * Describes votes as plain objects and turns them into rows of several tables. The lists for
 * running, upcoming and past votes are joined with the generated ones into `votes`, which
 * seedVotes maps to votes, candidates, rewards and milestones, linked by ids that are fixed in the
 * data. seedLargeVote works apart from that list: it lets the database generate one vote and its
 * candidates in a single statement, and needs the artists to be there already.
 */
import type { Database } from '../server/database'
import { artists, groups } from './artists'
import { ranked, singer, team, type SeededVote } from './candidates'
import { furtherVotes } from './further-votes'
import { insertRows } from './rows'
import { texts } from './texts'
import { inDays, inKorea } from './times'
import { users } from './users'
import { weeklyVotes } from './weekly-votes'

/**
 * Each of these starts before today and stops after it, whatever the hour of seeding. They also
 * hold the edge cases of a ranking: equal totals (9,105 twice in vote 1, both candidates in vote
 * 7), a null total and a candidate that is gone. In vote 8 the total falls with the square of the
 * group id, from 88,790 for id 1 to 12,560 for id 8; an id of 9 would make it negative.
 */
const running: SeededVote[] = [
  {
    id: 1,
    title: texts(
      '12월 첫눈 같은 목소리',
      'A voice like December’s first snow',
      '12月の初雪のような声',
      '像12月初雪的声音',
      '像12月初雪的聲音',
    ),
    start: inKorea(-4, 10),
    stop: inKorea(2, 23, 59),
    candidates: [
      singer(1, 403_433),
      singer(2, 390_850),
      singer(3, 209_164),
      singer(4, 125_832),
      singer(5, 79_223),
      singer(6, 41_088),
      singer(7, 12_480),
      singer(10, 9_105),
      singer(12, 9_105),
      team(6, 3_720),
      singer(32, null),
      { artist: 33, total: 5_000, gone: true },
    ],
    rewards: [1],
  },
  {
    id: 3,
    title: texts(
      '겨울 코트가 가장 잘 어울리는 한 장',
      'The picture with the best winter coat',
      '冬コートがいちばん似合う一枚',
      '最适合冬日大衣的一张照片',
      '最適合冬日大衣的一張照片',
    ),
    start: inKorea(-2, 12),
    stop: inKorea(8, 23, 59),
    category: 'image',
    areas: ['pic-chart', 'kpop'],
    candidates: ranked([9, 14, 21, 18, 5, 30, 24, 13], 58_200),
    rewards: [6],
  },
  {
    id: 4,
    title: texts(
      '루미나 데뷔 5주년, 함께 채우는 별',
      'Five years of LUMINA: fill the sky together',
      'ルミナ デビュー5周年、みんなで満たす星',
      '露米娜出道五周年，一起点亮星空',
      '露米娜出道五週年，一起點亮星空',
    ),
    start: inKorea(-6, 0),
    stop: inKorea(12, 23, 59),
    category: 'achieve',
    candidates: [team(1, 46_210)],
    rewards: [4, 5, 3, 2],
  },
  {
    id: 5,
    title: texts(
      '오르자 어워즈 올해의 무대',
      'Orza Awards: stage of the year',
      'オルジャアワード 今年のステージ',
      '欧尔扎大奖 年度舞台',
      '歐爾扎大獎 年度舞台',
    ),
    start: inKorea(-1, 18),
    stop: inKorea(18, 18),
    partner: 'orza',
    candidates: ranked([4, 2, 29, 15, 8, 23, 11], 8_940),
  },
  {
    id: 6,
    title: texts(
      '다시 보고 싶은 커튼콜',
      'The curtain call to see once more',
      'もう一度見たいカーテンコール',
      '最想再看一次的谢幕',
      '最想再看一次的謝幕',
    ),
    start: inKorea(-5, 14),
    stop: inKorea(10, 23, 59),
    areas: ['musical'],
    candidates: ranked([26, 25, 28, 27, 29], 31_700),
    rewards: [5],
  },
  {
    id: 7,
    title: texts(
      '새해 첫 듀엣, 먼저 부를 사람은?',
      'The first duet of the year: who starts?',
      '新年最初のデュエット、先に歌うのは？',
      '新年第一首对唱，谁先开口？',
      '新年第一首對唱，誰先開口？',
    ),
    start: inKorea(-3, 10),
    stop: inKorea(6, 20),
    candidates: [singer(2, 27_314), singer(29, 27_314)],
  },
  {
    id: 8,
    title: texts(
      '올해 가장 많이 돌려 들은 팀',
      'The group on repeat all year',
      '今年いちばんリピートしたチーム',
      '今年循环最多的组合',
      '今年循環最多的組合',
    ),
    start: inKorea(-7, 0),
    stop: inKorea(21, 23, 59),
    candidates: groups.map(({ id }) => team(id, 90_000 - id * id * 1_210)),
    rewards: [2, 6],
  },
]

/**
 * Each of these starts tomorrow or later. Their candidates have a total of null in vote 21 and 0
 * in the others. Vote 24 becomes visible in 3 days, still before its start in 6, so it covers the
 * time in which a vote exists but is hidden.
 */
const upcoming: SeededVote[] = [
  {
    id: 21,
    title: texts(
      '1월에 태어난 별에게',
      'To the stars born in January',
      '1月生まれの星へ',
      '致一月出生的星星',
      '致一月出生的星星',
    ),
    start: inKorea(1, 12),
    stop: inKorea(15, 23, 59),
    candidates: [4, 10, 16, 22, 28, 31].map((id) => singer(id, null)),
    areas: ['kpop', 'musical'],
    rewards: [3],
  },
  {
    id: 22,
    title: texts(
      '눈 오는 날 함께 걷고 싶은 팀',
      'The group to walk with in the snow',
      '雪の日に一緒に歩きたいチーム',
      '想在下雪天一起散步的组合',
      '想在下雪天一起散步的組合',
    ),
    start: inKorea(5, 10),
    stop: inKorea(19, 23, 59),
    candidates: [2, 4, 5, 7, 8].map((id) => team(id, 0)),
  },
  {
    id: 23,
    title: texts(
      '첫 공연이 기다려지는 배우',
      'The actor whose first night we await',
      '初日が待ち遠しい俳優',
      '最期待首演的演员',
      '最期待首演的演員',
    ),
    start: inKorea(9, 14),
    stop: inKorea(23, 23, 59),
    areas: ['musical'],
    candidates: [25, 27, 28, 29].map((id) => singer(id, 0)),
  },
  {
    id: 24, // not visible yet
    title: texts('봄에 돌아올 팀', 'Back in spring', '春に戻ってくるチーム', '春天回归的组合', '春天回歸的組合'),
    visible: inDays(3),
    start: inKorea(6, 10),
    stop: inKorea(20, 23, 59),
    candidates: [team(3, 0), team(6, 0)],
  },
]

/**
 * The first three ended at least two days ago. Vote 34 would still be running by its times and
 * belongs here only because `deleted` is set, so a query that checks just start and stop would
 * find it.
 */
const past: SeededVote[] = [
  {
    id: 31,
    title: texts(
      '단풍처럼 물드는 음색',
      'A voice that turns like autumn leaves',
      '紅葉のように染まる声',
      '如红叶般晕染的音色',
      '如紅葉般暈染的音色',
    ),
    start: inKorea(-24, 10),
    stop: inKorea(-3, 23, 59),
    candidates: ranked([5, 1, 31, 14, 3, 20, 6, 17, 11], 512_000),
    rewards: [1],
  },
  {
    id: 32,
    title: texts(
      '무대 뒤 가장 다정한 순간',
      'The kindest moment backstage',
      '舞台裏のいちばん優しい瞬間',
      '后台最温柔的瞬间',
      '後台最溫柔的瞬間',
    ),
    start: inKorea(-20, 12),
    stop: inKorea(-6, 23, 59),
    category: 'image',
    areas: ['pic-chart', 'kpop'],
    candidates: ranked([12, 19, 16, 24, 30], 44_800),
  },
  {
    id: 33,
    title: texts(
      '새벽정원 첫 콘서트, 함께 여는 문',
      'Dawn Garden’s first concert: open the doors',
      '夜明けの庭 初コンサート、みんなで開く扉',
      '黎明花园首场演唱会，一起推开大门',
      '黎明花園首場演唱會，一起推開大門',
    ),
    start: inKorea(-40, 0),
    stop: inKorea(-12, 23, 59),
    category: 'achieve',
    candidates: [team(2, 103_555)],
    rewards: [5, 3],
  },
  {
    id: 34, // deleted by the operators
    title: texts('중복된 투표', 'A vote made twice', '重複した投票', '重复的投票', '重複的投票'),
    start: inKorea(-2, 10),
    stop: inKorea(3, 10),
    deleted: inDays(-1),
    candidates: [singer(1, 10), singer(2, 7)],
  },
]

/**
 * Ids must be unique across all five lists, since candidate ids are derived from them; weeklyVotes
 * takes 2 and 101 to 124. The start and stop times are computed when this module loads, not when
 * seedVotes runs, so a process that seeds again much later reuses the old ones.
 */
export const votes: readonly SeededVote[] = [...running, ...weeklyVotes(), ...upcoming, ...past, ...furtherVotes()]

/** The totals at which a vote reaches its milestones, by vote id. */
const milestones: Readonly<Record<number, readonly number[]>> = { 33: [50_000, 100_000] }
/**
 * Matched to the rewards of a vote by position, so a vote needs at least as many milestones as
 * rewards. Vote 4 has four rewards and a total of 46,210: it has passed 10,000 and 30,000, but not
 * 60,000.
 */
const defaultMilestones = [10_000, 30_000, 60_000, 100_000]

/**
 * Builds the rows in memory, then inserts the votes before the rows that point to them by
 * `vote_id`.
 */
export async function seedVotes(database: Database): Promise<void> {
  // Optional fields get their defaults here. `area` repeats the first of `areas`, and both fall
  // back to kpop. Without `visible`, a vote has been visible for 200 days, which is longer ago
  // than the start of the oldest weekly chart, 169 days back. The remainder keeps banner numbers
  // within 1 to 28: vote 101 gives 17 + 1 = 18.
  const rows = votes.map((vote) => ({
    id: vote.id,
    title: vote.title,
    vote_category: vote.category ?? null,
    areas: vote.areas ?? ['kpop'],
    area: vote.areas?.[0] ?? 'kpop',
    main_image: `banner/${(vote.id % 28) + 1}.svg`,
    is_partnership: vote.partner !== undefined,
    partner: vote.partner ?? null,
    visible_at: vote.visible ?? inDays(-200),
    start_at: vote.start,
    stop_at: vote.stop,
    created_at: inDays(-200),
    deleted_at: vote.deleted ?? null,
  }))
  // The id joins the vote id and the position: the third candidate of vote 1 is 103, the first of
  // vote 101 is 10101. Ids stay unique while a vote has fewer than 100 candidates, and reordering
  // candidates changes them.
  const items = votes.flatMap((vote) =>
    vote.candidates.map(({ artist, group, total, gone }, at) => ({
      id: vote.id * 100 + at + 1,
      vote_id: vote.id,
      artist_id: artist,
      group_id: group ?? null,
      vote_total: total,
      deleted_at: gone ? inDays(-1) : null,
    })),
  )
  await insertRows(database, 'vote', rows)
  await insertRows(database, 'vote_item', items)
  await insertRows(
    database,
    'vote_reward',
    votes.flatMap(({ id, rewards = [] }) => rewards.map((reward) => ({ vote_id: id, reward_id: reward }))),
  )
  // Votes of the category `achieve` list their rewards here as well as in `vote_reward`, now with
  // an order and an amount. Vote 33 gives reward 5 at 50,000 and reward 3 at 100,000, both reached
  // by its total of 103,555.
  await insertRows(
    database,
    'vote_achieve',
    votes
      .filter(({ category }) => category === 'achieve')
      .flatMap(({ id, rewards = [] }) =>
        rewards.map((reward, at) => ({
          vote_id: id,
          reward_id: reward,
          order: at + 1,
          amount: (milestones[id] ?? defaultMilestones)[at],
        })),
      ),
  )
  // Two users ask for the same artist in the same vote, so requests for one artist can be counted
  // across users.
  await insertRows(database, 'vote_item_request_users', [
    { vote_id: 1, artist_id: 30, user_id: users.rich2.id, status: 'pending' },
    { vote_id: 1, artist_id: 30, user_id: users.haneul.id, status: 'pending' },
    { vote_id: 1, artist_id: 31, user_id: users.olivia.id, status: 'approved' },
  ])
}

/** Inserts a running vote with `count` candidates, for benchmarks. Returns its id. */
export async function seedLargeVote(database: Database, count: number): Promise<number> {
  const title = texts('모두의 투표', 'Everyone’s vote', 'みんなの投票', '大家的投票', '大家的投票')
  // Parts of one statement do not see each other's inserts in the tables, so they pass ids on
  // through `returning`. The remainder cycles through artists 1 to `artists.length` as templates:
  // number 1 copies artist 2, and the join drops a number whose template is absent. Totals lie
  // between 1,000 and 100,999 and look scattered but are repeatable for the same ids: artist 100
  // gets 1,000 + 791,900 % 100,000 = 92,900.
  const [vote] = await database.rows<{ id: string }>(
    `with new_vote as (insert into vote (title, start_at, stop_at, area, areas)
        values ($1, now() - interval '1 day', now() + interval '9 days', 'kpop', '{kpop}') returning id),
      new_artists as (insert into artist (name, image, group_id, is_kpop)
        select jsonb_build_object('ko', name ->> 'ko' || ' ' || number, 'en', name ->> 'en' || ' ' || number),
          'artist/' || number || '.svg', group_id, true
        from generate_series(1, $2::int) number join artist on artist.id = 1 + number % ${artists.length} returning id),
      items as (insert into vote_item (vote_id, artist_id, vote_total)
        select new_vote.id, new_artists.id, 1000 + (new_artists.id * 7919) % 100000 from new_vote, new_artists)
    select id from new_vote`,
    [JSON.stringify(title), count],
  )
  // The driver returns a bigint as text, hence the conversion. The row exists because the
  // statement inserts exactly one vote.
  return Number(vote!.id)
}
