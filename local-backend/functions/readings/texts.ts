/*
 * Builds the texts of a reading from fixed lists, without chance or stored state, so a repeated
 * call gives the same result. The score picks one title, one summary and one style for each person
 * and the couple, while activities and tips are returned in full. Each entry holds its
 * translations side by side, so a reading keeps its meaning across languages.
 */
import { texts, type Texts } from '../../seed/texts'

/** The first title whose score is reached applies. */
const titles: ReadonlyArray<readonly [score: number, title: Texts]> = [
  [90, texts('천생연분', 'Made for each other', '運命の二人', '天生一对', '天生一對')],
  [75, texts('박자가 맞는 사이', 'In step', '息の合う二人', '步调一致', '步調一致')],
  [0, texts('천천히 가까워지는 사이', 'Closer day by day', '少しずつ近づく二人', '慢慢靠近', '慢慢靠近')],
]

/**
 * Picked by the score modulo the length, so adding or removing an entry changes the summary of
 * most scores.
 */
const summaries = [
  texts(
    '말이 없어도 같은 노래에서 같이 웃는 사이예요.',
    'You smile at the same line of the same song, without a word.',
    '言葉がなくても同じ歌で一緒に笑う二人です。',
    '不用说话，也会在同一首歌里一起微笑。',
    '不用說話，也會在同一首歌裡一起微笑。',
  ),
  texts(
    '한 사람이 서두르면 다른 한 사람이 숨을 고르게 해 줘요.',
    'When one of you hurries, the other brings calm.',
    '一人が急ぐと、もう一人が息を整えてくれます。',
    '一个人着急时，另一个人会让他慢下来。',
    '一個人著急時，另一個人會讓他慢下來。',
  ),
  texts(
    '서로의 빈 곳을 알아보고 조용히 채워 주는 사이예요.',
    'You see what the other lacks, and quietly add it.',
    '互いの足りないところを静かに満たし合う二人です。',
    '看得见彼此的不足，并悄悄补上。',
    '看得見彼此的不足，並悄悄補上。',
  ),
]

/**
 * This list and the two below have two entries each, so they move together: an even score takes
 * the first of all three, an odd score the second.
 */
const idols = [
  texts('조용히 챙기는 사람', 'Cares quietly', '静かに気づかう人', '默默照顾的人', '默默照顧的人'),
  texts(
    '약속을 오래 기억하는 사람',
    'Remembers a promise for years',
    '約束を長く覚えている人',
    '记得每个约定的人',
    '記得每個約定的人',
  ),
]
const fans = [
  texts('먼저 웃는 사람', 'Smiles first', '先に笑う人', '先微笑的人', '先微笑的人'),
  texts('끝까지 듣는 사람', 'Listens to the end', '最後まで聞く人', '听到最后的人', '聽到最後的人'),
]
const couples = [
  texts(
    '산책이 자꾸 길어지는 둘',
    'Your walks keep getting longer',
    '散歩がつい長くなる二人',
    '散步总会越走越远',
    '散步總會越走越遠',
  ),
  texts(
    '같은 계절을 좋아하는 둘',
    'You love the same season',
    '同じ季節が好きな二人',
    '喜欢同一个季节',
    '喜歡同一個季節',
  ),
]
const activities = [
  texts('밤 산책', 'A walk at night', '夜の散歩', '夜间散步', '夜間散步'),
  texts('노래 한 곡 나눠 듣기', 'One song, two earphones', '一曲を二人で聴く', '分享一首歌', '分享一首歌'),
  texts('손편지 쓰기', 'Letters by hand', '手紙を書く', '写一封信', '寫一封信'),
]
const together = texts(
  '말보다 같이 듣는 시간이 좋아요.',
  'Listening together says more than talking.',
  '話すより一緒に聴く時間が似合います。',
  '一起聆听胜过千言万语。',
  '一起聆聽勝過千言萬語。',
)
const tips = [
  texts(
    '중요한 이야기는 저녁에 꺼내세요.',
    'Bring up what matters in the evening.',
    '大事な話は夕方に。',
    '重要的话留到傍晚说。',
    '重要的話留到傍晚說。',
  ),
  texts(
    '기다림이 길어도 먼저 안부를 물어보세요.',
    'Ask first how the other is, even after a long wait.',
    '待つ時間が長くても、先に声をかけて。',
    '等得再久，也先问一声好。',
    '等得再久，也先問一聲好。',
  ),
]

/**
 * Maps requested language codes to the keys of the texts. English is not listed because it is the
 * fallback.
 */
const keys: Readonly<Record<string, keyof Texts>> = { ko: 'ko', ja: 'ja', zh: 'zh', 'zh-CN': 'zh', 'zh-TW': 'zh-TW' }

/** Returns the texts of a reading, which depend only on the score. In English if there is no translation. */
export function readingIn(language: string, score: number) {
  // The check for an own key matters for names such as "constructor", which a plain lookup would
  // find on the prototype and return as a function instead of a key.
  const key = (Object.hasOwn(keys, language) && keys[language]) || 'en'
  // A score of 83 takes summary 83 % 3 = 2, the third, and style 83 % 2 = 1, the second. The score
  // must be an integer of 0 or more, since a negative or fractional index finds no entry and
  // throws.
  const one = (list: readonly Texts[]) => list[score % list.length]![key]
  // For the title, 83 misses 90 but reaches 75. The titles must stay in descending order and end
  // with 0, or a low score would find none.
  return {
    score,
    score_title: titles.find(([least]) => score >= least)![1][key],
    goonghap_summary: one(summaries),
    details: {
      style: { idol_style: one(idols), user_style: one(fans), couple_style: one(couples) },
      activities: { recommended: activities.map((activity) => activity[key]), description: together[key] },
    },
    tips: tips.map((tip) => tip[key]),
  }
}
