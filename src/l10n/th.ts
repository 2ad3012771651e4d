/*
 * Holds the Thai wording for some of the app's text keys. `partialTranslation` returns it
 * unchanged, but its type makes an unknown key or a missing or extra placeholder a compile error.
 */
import { partialTranslation } from './translation'

export const th = partialTranslation({
  joinedByComma: '{0}, {1}',
  newVersionAvailable: 'มีเวอร์ชันใหม่ ({0})',
  minutesAgo: '{0} นาทีที่ผ่านมา',
  hoursAgo: '{0} ชั่วโมงที่ผ่านมา',
  daysAgo: '{0} วันที่ผ่านมา',
  fileTooLarge: '{0} เกินขีด จำกัด ขนาด {1}mb',
  votesBehindFirst: 'ตามหลังอันดับ 1 อยู่ {0} โหวต!',
  candyAddedWithBalance: '{0}, เพิ่ม {1}, ยอดคงเหลือปัจจุบัน {2}',
  bonusCandyEarned: '+ลูกอมดาวโบนัส {0} ที่ได้รับ',
  dailyLimitReached: 'ถึงขีดจำกัดต่อวันแล้ว ({0}/{1})',
  replyingTo: 'ตอบกลับ {0}...',
  wantToKnowScore: 'ถ้าฉันต้องการทราบคะแนน GOONG-HAP ระหว่างฉันกับ {0}?',
})
