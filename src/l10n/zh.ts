/*
 * Holds some of the app's texts in simplified Chinese.
 */
import { partialTranslation } from './translation'

/**
 * Values 3 and 10 turn `dailyLimitReached` into "已达到每天上限（3/10次）"; placeholder 0 is the first
 * argument.
 */
export const zh = partialTranslation({
  joinedByComma: '{0}，{1}',
  newVersionAvailable: '新版本 ({0}) 已发布。',
  minutesAgo: '{0} 分钟前',
  hoursAgo: '{0} 小时前',
  daysAgo: '{0} 日前',
  fileTooLarge: '{0} 文件大小不能超过 {1}MB。',
  votesBehindFirst: '落后第 1 名 {0} 票！',
  candyAddedWithBalance: '{0}，发放 {1}，当前持有 {2}',
  bonusCandyEarned: '+奖励星星糖果 {0} 已获得',
  dailyLimitReached: '已达到每天上限（{0}/{1}次）',
  replyingTo: '回复 {0}...',
  wantToKnowScore: '想知道我和{0}的缘分分数吗？',
})
