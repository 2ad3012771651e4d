/*
 * Generates votes in bulk so that lists have enough to page through. It crosses three states, four
 * areas and twelve themes into 144 votes, and derives ids, singers and totals from one running
 * number. Nothing is random, so a vote has the same id, title and candidates at each seeding; just
 * its times move with the day.
 */
import { ranked, singer, team, type SeededVote } from './candidates'
import { texts, type Texts } from './texts'
import { inKorea } from './times'

const stages = [
  { area: 'kpop', name: texts('케이팝', 'K-pop', 'K-POP', 'K-POP') },
  { area: 'musical', name: texts('뮤지컬', 'Musical', 'ミュージカル', '音乐剧', '音樂劇') },
  { area: 'pic-chart', name: texts('포토', 'Photo', 'フォト', '照片') },
  { area: 'spotlight', name: texts('스포트라이트', 'Spotlight', 'スポットライト', '聚光灯', '聚光燈') },
]

const themes = [
  texts('가장 다정한 음색', 'the kindest voice', 'いちばん優しい声', '最温柔的声音', '最溫柔的聲音'),
  texts('눈을 뗄 수 없는 무대', 'all eyes on the stage', '目が離せない舞台', '目不转睛的舞台', '目不轉睛的舞台'),
  texts(
    '다시 듣고 싶은 첫 소절',
    'the first line once more',
    'もう一度聴きたい歌い出し',
    '想再听一次的开头',
    '想再聽一次的開頭',
  ),
  texts('웃음이 예쁜 사람', 'the brightest smile', '笑顔が素敵な人', '笑容最美的人'),
  texts('비 오는 날의 노래', 'songs for a rainy day', '雨の日の歌', '雨天的歌'),
  texts('함께 걷고 싶은 밤', 'a night walk together', '一緒に歩きたい夜', '想一起散步的夜晚'),
  texts('올해의 앙코르', 'encore of the year', '今年のアンコール', '年度返场', '年度安可'),
  texts('가장 빛난 신인', 'the newcomer who shone', '輝いた新人', '最闪亮的新人', '最閃亮的新人'),
  texts(
    '기다려지는 다음 역할',
    'the next part we await',
    '次の役が楽しみな人',
    '最期待的下一个角色',
    '最期待的下一個角色',
  ),
  texts('힘이 되는 한마디', 'a word that helps', '力になるひと言', '给人力量的一句话', '給人力量的一句話'),
  texts('숨겨 두고 듣는 명곡', 'a treasure kept secret', '隠れた名曲', '私藏的名曲'),
  texts(
    '다시 보고 싶은 조합',
    'together once again',
    'もう一度見たい組み合わせ',
    '想再看一次的组合',
    '想再看一次的組合',
  ),
]

/**
 * Joins the two names in every language that Texts has here, with the punctuation usual in each.
 */
const titleOf = (stage: Texts, theme: Texts): Texts => ({
  ko: `${stage.ko}, ${theme.ko}`,
  en: `${stage.en}: ${theme.en}`,
  ja: `${stage.ja}・${theme.ja}`,
  zh: `${stage.zh}：${theme.zh}`,
  zh_CN: `${stage.zh_CN}：${theme.zh_CN}`,
  'zh-TW': `${stage['zh-TW']}：${theme['zh-TW']}`,
})

/**
 * Start and stop of running, upcoming and past votes, which the lists show after all other votes. Four votes of an area
 * have the same times, so a time alone is no cursor.
 */
const times = [
  (wave: number) => ({ start: inKorea(-5, 10), stop: inKorea(25 + wave * 3, 23, 59) }),
  (wave: number) => ({ start: inKorea(25 + wave * 3, 12), stop: inKorea(40 + wave * 3, 23, 59) }),
  (wave: number) => ({ start: inKorea(-40 - wave * 4, 10), stop: inKorea(-14 - wave * 4, 23, 59) }),
]

/**
 * Taken in turn by theme. The times change after every four themes, so each set of four votes with
 * equal times holds one of each kind.
 */
const kinds: readonly Partial<SeededVote>[] = [
  { category: 'image' },
  { category: 'achieve', rewards: [4, 5, 3] },
  { partner: 'orza' },
  {},
]

/** Fills several pages of each state in every area. */
export function furtherVotes(): SeededVote[] {
  return times.flatMap((timesOf, state) =>
    stages.flatMap(({ area, name }, stage) =>
      themes.map((theme, at) => {
        // Counts through state, area and theme without gaps or repeats. State 1, stage 2 and theme
        // 5 give (1 * 4 + 2) * 12 + 5 = 77, so the vote gets id 277; the ids run from 200 to 343.
        const number = (state * stages.length + stage) * themes.length + at
        const kind = kinds[at % kinds.length]!
        // Four to eight different singers. Steps of 5 through 24 ids do not meet again within
        // eight places. Number 77 gives six: 6, 11, 16, 21, 2 and 7.
        const singers = Array.from({ length: 4 + (number % 5) }, (_, place) => 1 + ((number + place * 5) % 24))
        // The highest total falls between 24,000 and 83,999; number 77 gives 33,763.
        const first = 24_000 + ((number * 7_919) % 60_000)
        // The index of the upcoming times in `times`. Such votes get null totals instead of 0, and
        // reordering `times` would break this.
        const isUpcoming = state === 1
        return {
          id: 200 + number,
          title: titleOf(name, theme),
          ...timesOf(Math.trunc(at / 4)),
          areas: [area],
          candidates:
            kind.category === 'achieve'
              ? [team(1 + (number % 8), isUpcoming ? null : first)]
              : isUpcoming
                ? singers.map((id) => singer(id, null))
                : ranked(singers, first),
          ...kind,
        }
      }),
    ),
  )
}
