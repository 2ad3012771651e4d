/*
 * Generates 25 consecutive weekly charts, counting back from the current one, with titles derived
 * from their last day.
 */
import { ranked, type SeededVote } from './candidates'
import { texts, type Texts } from './texts'
import { inKorea } from './times'

/**
 * Five are enough: day 31 gives week 5, the highest.
 */
const ordinals = ['첫째', '둘째', '셋째', '넷째', '다섯째']

function titleOf(stop: string): Texts {
  // A stop at 23:59 in Korea is 14:59 UTC on the same date, so the UTC getters return the Korean
  // day.
  const end = new Date(stop)
  const month = end.getUTCMonth() + 1
  const week = Math.ceil(end.getUTCDate() / 7)
  const english = end.toLocaleString('en', { month: 'long', timeZone: 'UTC' })
  return texts(
    `${month}월 ${ordinals[week - 1]} 주 인기 차트`,
    `Weekly chart: ${english}, week ${week}`,
    `${month}月第${week}週 人気チャート`,
    `${month}月第${week}周 人气榜`,
    `${month}月第${week}週 人氣榜`,
  )
}

/** The chart of this week, with the id 2, and those of the last half year: 101, 102, … */
export function weeklyVotes(): SeededVote[] {
  // Each chart covers seven whole days, from day -1 to day 5 for the current one, and the next
  // older ends the minute before it starts. Steps of 5 modulo 24 give ten different singers from 1
  // to 24: 6, 11, 16, 21, 2 and so on.
  return Array.from({ length: 25 }, (_, ago) => {
    const stop = inKorea(5 - ago * 7, 23, 59)
    const singers = Array.from({ length: 10 }, (_unused, at) => ((ago * 5 + at * 5 + 5) % 24) + 1)
    return {
      id: ago ? 100 + ago : 2,
      title: titleOf(stop),
      start: inKorea(-1 - ago * 7, 0),
      stop,
      category: 'weekly',
      areas: ['pic-chart', 'kpop'],
      candidates: ranked(singers, 86_000 + ((ago * 7_919) % 40_000)),
    }
  })
}
