/*
 * Indonesian texts, merged over the English ones. The outdated language code "in" leads here too,
 * because `Intl.Locale` turns it into "id".
 */
import { partialTranslation } from './translation'

/**
 * A key that is removed here falls back to its English text.
 */
export const id = partialTranslation({
  joinedByComma: '{0}, {1}',
  newVersionAvailable: 'Versi baru ({0}) tersedia.',
  minutesAgo: '{0} beberapa menit yang lalu',
  hoursAgo: '{0} beberapa jam yang lalu',
  daysAgo: '{0} beberapa hari yang lalu',
  fileTooLarge: '{0} exceeds the {1}MB size limit.',
  votesBehindFirst: '{0} suara di belakang #1',
  candyAddedWithBalance: '{0}, ditambahkan {1}, saldo saat ini {2}',
  bonusCandyEarned: '+Permen Bintang Bonus {0} diperoleh',
  dailyLimitReached: 'Batas harian tercapai ({0}/{1})',
  replyingTo: 'Membalas ke {0}...',
  wantToKnowScore: 'Ingin tahu skor Goong-Hap antara aku dan {0}?',
})
