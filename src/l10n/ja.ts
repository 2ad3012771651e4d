/*
 * Japanese texts, merged over the English ones; keys without an entry stay English.
 */
import { partialTranslation } from './translation'

/**
 * `joinedByComma` brings its own "、", so callers need not know the language's punctuation.
 */
export const ja = partialTranslation({
  joinedByComma: '{0}、{1}',
  newVersionAvailable: '新しいバージョン({0})が利用可能です。',
  minutesAgo: '{0}分前',
  hoursAgo: '{0}時間前',
  daysAgo: '{0}日前',
  fileTooLarge: '{0} exceeds the {1}MB size limit.',
  votesBehindFirst: '1位と{0}票差！',
  candyAddedWithBalance: '{0}、{1} 付与、現在の保有 {2}',
  bonusCandyEarned: '+ボーナス星飴 {0} 獲得',
  dailyLimitReached: '1日の上限に達しました（{0}/{1}回）',
  replyingTo: '{0}さんへの返信中...',
  wantToKnowScore: '私と「{0}」のGoong-Hapスコアが気になる方は？',
})
