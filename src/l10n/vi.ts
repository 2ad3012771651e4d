/*
 * Holds the Vietnamese wording for some of the app's text keys.
 */
import { partialTranslation } from './translation'

/**
 * Only braces mark a placeholder: with the value 3, `votesBehindFirst` becomes "Kém hạng 1 3
 * phiếu!", where the 1 is fixed text.
 */
export const vi = partialTranslation({
  joinedByComma: '{0}, {1}',
  newVersionAvailable: 'Một phiên bản mới ({0}) có sẵn.',
  minutesAgo: '{0} phút trước',
  hoursAgo: '{0} giờ trước',
  daysAgo: '{0} ngày trước',
  fileTooLarge: '{0} vượt quá giới hạn kích thước {1}MB.',
  votesBehindFirst: 'Kém hạng 1 {0} phiếu!',
  candyAddedWithBalance: '{0}, đã cộng {1}, số dư hiện tại {2}',
  bonusCandyEarned: '+Kẹo Sao Thưởng {0} đã nhận',
  dailyLimitReached: 'Đã đạt giới hạn mỗi ngày ({0}/{1})',
  replyingTo: 'Trả lời {0}...',
  wantToKnowScore: 'Nếu tôi muốn biết điểm số goong-hap giữa tôi và {0}?',
})
