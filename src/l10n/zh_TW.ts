/*
 * Holds some of the app's texts in traditional Chinese.
 */
import { partialTranslation } from './translation'

/**
 * The type check compares placeholder indexes, not their positions, so a sentence may put {1}
 * before {0}.
 */
export const zhTW = partialTranslation({
  joinedByComma: '{0}，{1}',
  newVersionAvailable: '新版本 ({0}) 已釋出。',
  minutesAgo: '{0} 分鐘前',
  hoursAgo: '{0} 小時前',
  daysAgo: '{0} 日前',
  fileTooLarge: '{0} 檔案大小不能超過 {1}MB。',
  votesBehindFirst: '落後第 1 名 {0} 票！',
  candyAddedWithBalance: '{0}，發放 {1}，目前持有 {2}',
  bonusCandyEarned: '+獎勵星星糖果 {0} 已獲得',
  dailyLimitReached: '已達到每天上限（{0}/{1}次）',
  replyingTo: '回覆 {0}...',
  wantToKnowScore: '想知道我和{0}的緣分分數嗎？',
})
